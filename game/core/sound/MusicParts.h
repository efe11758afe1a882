#pragma once
#include "engine/scene/Component.h"

// Long music on the same object that is often stopped: it begins each time with the part behind the one that
// was heard last.
class MusicParts : public Component {
public:
    void PlayNext();

    void OnStarted() override;
    void OnLateUpdate() override;

private:
    int count = 1; // equally long
    int heard = -1;

    SCENE_FIELDS(count)
};
