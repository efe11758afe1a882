#pragma once
#include "game/visuals/cars/wheels/DrivenWheels.h"

class Car3DModel;
class RigidBody;

// A car on real springs, for menus.
class SuspensionCar : public DrivenWheels {
public:
    // Takes over the car's wheels; once.
    void Instantiate(Car3DModel& carModel);

    void OnUpdate() override;
    void OnFixedStep() override;

private:
    void UpdateSprings();
    void UpdateGraphics();

    float naturalFrequency = 10, dampingRatio = 0.8f, forceShift = 0.03f, downforce = 100;
    bool setSuspensionDistance = true;
    std::vector<Ref<Object>> wheelGraphics; // in the order of the wheels
    bool instantiated = false;
    Ref<RigidBody> thisRigidbody;

    SCENE_FIELDS(naturalFrequency, dampingRatio, forceShift, setSuspensionDistance, downforce)
};
