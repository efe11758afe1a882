#pragma once
#include "engine/scene/Component.h"

// Moves one element onto another, some time after it has started.
class UIAnimationMoveTo : public Component {
public:
    void OnStarted() override { Start(Move()); }

private:
    Routine Move();

    Ref<Object> moveThis, target;
    float offsetX = 0, delay = 0;

    SCENE_FIELDS(moveThis, target, offsetX, delay)
};
