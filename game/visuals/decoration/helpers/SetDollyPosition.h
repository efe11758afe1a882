#pragma once
#include "engine/scene/Component.h"

class Animator;

// Lets a list that scrolls wind the animation on its object forwards and back.
class SetDollyPosition : public Component {
public:
    // Takes the animation over from the clock.
    void SetOnce();
    // The list's place: 1 at its top.
    void PositionValue(Vec2 position);

private:
    Ref<Animator> anim;
    bool setOnce = false;

    SCENE_OPERATIONS(SetOnce, PositionValue)
};
