#pragma once
#include "game/visuals/items/BaseCarAccessory.h"

class Animator;

// Its animation gets livelier with the car's speed and turns.
class CarAccessory_SetAnimationBasedOnSpeed : public BaseCarAccessory, public IAccessoryMovement {
public:
    float Height() const override { return _overrideHeight; }
    void UpdateCarVelocity(const Vec3& velocity) override;
    void UpdateCarAcceleration(const Vec3&) override {}
    void UpdateCarRotation(float rotation) override;

private:
    Ref<Animator> _animator;
    float _overrideHeight = 0;
    float rotationLerp = 0;

    SCENE_FIELDS(_animator, _overrideHeight)
};
