#pragma once
#include "game/visuals/items/BaseCarAccessory.h"

// Leans as the car brakes, speeds up and turns.
class CarAccessory_TiltBasedOnSpeed : public BaseCarAccessory, public IAccessoryMovement {
public:
    void Instantiate() override;
    void UpdateCarVelocity(const Vec3&) override {}
    void UpdateCarAcceleration(const Vec3& acceleration) override;
    void UpdateCarRotation(float rotation) override;

private:
    void Lean(const Vec3& degrees);

    Vec3 _tiltAxis{1, 1, 1};
    Quat _startRotation = NoRotation;
    Vec3 _lastRotation{0, 0, 0};
    float rotationLerp = 0;

    SCENE_FIELDS(_tiltAxis)
};
