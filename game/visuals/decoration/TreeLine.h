#pragma once
#include "engine/scene/Component.h"

// Lets three lines of trees appear one after another, so that lines which move keep their distance.
class TreeLine : public Component {
public:
    void OnStarted() override;

private:
    Routine SpawnTrees();

    Ref<Object> treeline1, treeline2, treeline3;

    SCENE_FIELDS(treeline1, treeline2, treeline3)
};
