#pragma once
#include "engine/scene/Component.h"

class Light;

// Lets a searchlight reach as far as the car.
class ScaleLightsRange : public Component {
public:
    void StartUpdateDistance(Object* toCar) { car = toCar; }
    void StopUpdateDistance() { car = nullptr; }

    void OnUpdate() override;

private:
    Ref<Light> spotlight;
    float distanceMultiplier = 1;

    Ref<Object> car;

    SCENE_FIELDS(spotlight, distanceMultiplier)
    SCENE_OPERATIONS(StartUpdateDistance, StopUpdateDistance)
};
