#pragma once
#include "engine/scene/Component.h"

// Clicks at each change of gear of the engine sound that it lies below. The audio source beside it has the
// clip.
class GearBoxSound : public Component {
public:
    float masterVolume = 1;

    void OnLateUpdate() override;

private:
    bool wasShifting = false;

    SCENE_FIELDS(masterVolume)
};
