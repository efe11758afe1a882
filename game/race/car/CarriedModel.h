#pragma once
#include "engine/scene/assets/Assets.h"
#include "engine/scene/motion/Routine.h"

class Car3DModel;
class CarController;
class RealtimeCarLights;
struct Car;

// The model that the player sees on the physical car: it follows the wheels, and its lamps the brakes and the
// night.
class CarriedModel {
public:
    explicit CarriedModel(CarController& car) : car(car) {}

    void Bring(const AssetLink<Template>& carReference, Ptr<Car> toCar, std::function<void()> onCarSet);
    // As the track's variant wants it.
    void SwitchLights();
    // In each physics step, once there is a model.
    void MoveWheels();
    void ShowBrakeLights();

private:
    void Place(Car3DModel& model);
    Routine WaitOneFrameToFixScale();

    CarController& car;
    Ref<RealtimeCarLights> lights;
};
