#pragma once
#include "engine/scene/Component.h"

// A zone in which long cars get larger wheels, or fast ones lose their weight. Its operations take the car's
// body.
class RaceObjectEffectAlterCarPhysics : public Component {
public:
    void EnlargeWheelsSize(Object* car);
    void ReduceWheelSize(Object* car);
    void DeactivateGravity(Object* car);
    void ActivateGravity(Object* car);
    static bool IsLargeCar(Object* car);

    // Test drives may change the track with the car in the zone.
    void OnDestroyed() override;

private:
    void ResizeWheels(Object& car, bool toLarge);

    float wheelEnlargementTime = 2, wheelReductionTime = 2;
    float targetMultiplier = 1.5f;
    float speedThresholdForAntiGravity = 8;

    float initalWheelSize = 0; // 0: not measured yet
    Ref<Object> alteredCar;
    bool wheelsAreLarge = false;

    SCENE_FIELDS(wheelEnlargementTime, wheelReductionTime, targetMultiplier, speedThresholdForAntiGravity)
    SCENE_OPERATIONS(EnlargeWheelsSize, ReduceWheelSize, DeactivateGravity, ActivateGravity)
};
