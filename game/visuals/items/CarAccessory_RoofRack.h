#pragma once
#include "game/visuals/items/BaseCarAccessory.h"

class SkinnedRenderer;

// A roof rack with balloons that trail behind the car.
class CarAccessory_RoofRack : public BaseCarAccessory, public IAccessoryMovement {
public:
    float Height() const override { return _overrideHeight; }
    void Instantiate() override;
    void UpdateCarVelocity(const Vec3& velocity) override;
    void UpdateCarAcceleration(const Vec3& acceleration) override;
    void UpdateCarRotation(float rotation) override;

private:
    float _overrideHeight = 0, yOffset = 0;
    float lowerCornerDistanceMultiplier = 1, angleMultiplier = 1;
    Ref<Object> baloons;

    Ref<SkinnedRenderer> baloonLength, roof;
    Vec3 _lastPosition{0, 0, 0};
    Quat _lastRotation = NoRotation;
    float currentRotation = 0, rotationLerp = 0;

    SCENE_FIELDS(_overrideHeight, yOffset, lowerCornerDistanceMultiplier, angleMultiplier, baloons)
};
