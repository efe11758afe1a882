#pragma once
#include "engine/core/math/Math.h"
#include "engine/scene/Component.h"

// Moves and turns its object by so much in every frame, or as other objects move and turn.
class MoveRotateByAmount : public Component {
public:
    // Either may be none. It takes part in their movement with that share.
    void SetTransforms(Object* moveBy, Object* rotateBy, float newShare = 1);

    void OnCreated() override;
    void OnLateUpdate() override; // after clips have moved what it follows

private:
    Vec3 moveAmount{0, 0, 0}, rotateAmount{0, 0, 0}; // along its own axes
    Ref<Object> moveByTransform, rotateByTransform;
    float share = 1;
    Vec3 positionOffset{0, 0, 0};

    SCENE_FIELDS(moveAmount, rotateAmount, moveByTransform, rotateByTransform)
};
