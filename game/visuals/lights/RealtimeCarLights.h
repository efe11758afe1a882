#pragma once
#include "engine/scene/Component.h"

class Car3DModel;

// Headlights that really shine on the road.
class RealtimeCarLights : public Component {
public:
    // A car casts no shadow while they shine.
    void SetLights(bool set);
    void PlaceOnCar(Car3DModel& carModel);

private:
    std::vector<Ref<Object>> _lights;
    float _lightsForward = 2; // before the lamps
    Ref<Car3DModel> _thisCarModel;

    SCENE_FIELDS(_lights, _lightsForward)
};
