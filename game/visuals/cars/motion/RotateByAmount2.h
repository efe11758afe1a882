#pragma once
#include "engine/scene/Component.h"

// Turns its object evenly.
class RotateByAmount2 : public Component {
public:
    Vec3 rotateAmount{0, 0, 0}; // 80 degrees a second for each 1

    void SetLocalOffset(float y);

    void OnUpdate() override;

private:
    bool _ignoreTimeScale = false;

    SCENE_FIELDS(rotateAmount, _ignoreTimeScale)
};
