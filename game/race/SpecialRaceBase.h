#pragma once
#include "engine/scene/Component.h"

class CarController;
class DizivUzerController;

// A race in which the car is something special, or pulls something. The race tells it what happens.
class SpecialRaceBase : public Component {
public:
    Ref<DizivUzerController> dizivUzerController;
    Ref<CarController> carController;

    virtual void Instantiate(DizivUzerController& controller, CarController& car);
    virtual void OnReset() {}
    virtual void OnUpdateCar(CarController&) {}
    virtual void OnStartCountDown() {}
    virtual void OnRaceStart() {}
};
