#include "game/race/car/CarriedModel.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/time/Clock.h"
#include "engine/physics/wheels/WheelCollider.h"
#include "game/core/MVManagers.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/races/Track.h"
#include "game/race/DizivUzerController.h"
#include "game/race/car/CarController.h"
#include "game/race/car/WheelSkid.h"
#include "game/visuals/cars/Car3DModel.h"
#include "game/visuals/cars/CarSpawner.h"
#include "game/visuals/cars/wheels/ModularWheel.h"
#include "game/visuals/lights/RealtimeCarLights.h"

static constexpr float ModelScale = 0.02f; // models are made in centimetres

void CarriedModel::Bring(const AssetLink<Template>& carReference, Ptr<Car> toCar,
                         std::function<void()> onCarSet) {
    CarSpawner::SpawnCarModelRaw(
        carReference, *car.object, WhileAlive(&car, [this, toCar, onCarSet](Car3DModel& model) {
            Place(model);
            if (toCar) model.SetCar(*toCar);
            // Until the first touch the intro shows the cars.
            if (DizivUzerController::currentRace && !car.dizivUzerController->HasCountdownStarted())
                car.SetCarGraphics(false);
            for (size_t i = 0; i < std::min(car.wheelSkit.size(), model.carWheels.size()); ++i)
                car.wheelSkit[i]->SetModelWheel(model.carWheels[i].Get());
            if (onCarSet) onCarSet();
            car.Start(WaitOneFrameToFixScale());
        }));
}

void CarriedModel::Place(Car3DModel& model) {
    car.carModel = &model;
    model.SetListenForRotation(false);
    model.object->SetParent(nullptr);
    model.GetTransform().SetLocalScale(ModelScale / 2);
    car.GetTransform().SetLocalScale({1, 1, 1 + model.extraLength});
    model.ScaleBy(2);
    model.CreateShadow(false);
    model.object->SetParent(car.object);
    model.GetTransform().SetLocalRotation(NoRotation);
    model.GetTransform().SetLocalPosition({0, -0.1f, -0.25f});
}

// What was mounted on the model meanwhile has measured it in this size.
Routine CarriedModel::WaitOneFrameToFixScale() {
    co_await NextFrame{};
    if (!car.carModel) co_return;
    car.carModel->object->SetParent(nullptr);
    car.carModel->GetTransform().SetLocalScale(ModelScale);
    car.carModel->object->SetParent(car.object);
    if (!MVManagers::instance) co_return; // the scene is run alone
    lights = &car.carModel->AddRealtimeCarLights();
    SwitchLights();
}

void CarriedModel::SwitchLights() {
    if (lights) lights->SetLights(Track::currentTrackVariant == TrackVariant::Night);
}

void CarriedModel::MoveWheels() {
    Car3DModel& model = *car.carModel;
    for (size_t i = 0; i < std::min(car.m_WheelColliders.size(), model.carWheels.size()); ++i) {
        const WheelCollider& wheel = *car.m_WheelColliders[i];
        Transform& shown = model.carWheels[i]->transform;
        Pose pose = wheel.WorldPose();
        float before = shown.LocalPosition().y;
        shown.SetPosition(pose.position);
        if (model.WheelsInstantiated()) {
            // The visible wheels are larger: they stand on the same ground, and stay in their arches.
            float height = shown.LocalPosition().y + ModularWheel::RadiusIn(*model.carWheels[i]) -
                           wheel.Radius() / ModelScale;
            if (car.wheelSkit[i]->IsInAir()) height = Lerp(before, height, 4 * Clock::FrameTime());
            const Vec3& place = model.wheelOffsets.at(i);
            shown.SetLocalPosition({place.x, height, place.z});
        }
        shown.SetRotation(Slerp(shown.Rotation(), pose.rotation, 0.25f));
    }
}

// Each time, as new lamps shine.
void CarriedModel::ShowBrakeLights() {
    bool areOn = car.AccelInput() == 0 && !car.dizivUzerController->inCountDown;
    car.carModel->SetLightType(areOn, CarLightType::BREAKLIGHT);
}
