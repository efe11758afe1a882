/*
 * Works on the CarController found from the body it is handed, and does nothing for an object
 * without one. Wheel sizes change gradually through tweens, and wheelsAreLarge follows only when a
 * tween completes; gravity switches at once. alteredCar and initalWheelSize remember what was
 * touched, so that OnDestroyed can put it back.
 */
#include "game/track/props/reacting/RaceObjectEffectAlterCarPhysics.h"
#include "engine/core/WhileAlive.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/wheels/WheelCollider.h"
#include "engine/scene/motion/Tween.h"
#include "game/race/car/CarController.h"
#include "game/visuals/cars/Car3DModel.h"

REGISTER_COMPONENT(RaceObjectEffectAlterCarPhysics);

static CarController* ControllerOf(Object* car) { return car ? car->GetInParents<CarController>() : nullptr; }

bool RaceObjectEffectAlterCarPhysics::IsLargeCar(Object* car) {
    CarController* controller = ControllerOf(car);
    return controller && controller->carModel && controller->carModel->extraLength > 0;
}

void RaceObjectEffectAlterCarPhysics::EnlargeWheelsSize(Object* car) {
    if (!wheelsAreLarge && IsLargeCar(car)) ResizeWheels(*car, true);
}

void RaceObjectEffectAlterCarPhysics::ReduceWheelSize(Object* car) {
    if (wheelsAreLarge && IsLargeCar(car)) ResizeWheels(*car, false);
}

void RaceObjectEffectAlterCarPhysics::ResizeWheels(Object& car, bool toLarge) {
    alteredCar = &car;
    auto& wheels = ControllerOf(&car)->m_WheelColliders;
    // Measured once, before the first resize, and used for every wheel: 0.4 grows to 0.6 with a
    // multiplier of 1.5. Measuring again later could take an enlarged radius for the initial one.
    if (initalWheelSize == 0) initalWheelSize = wheels.at(0)->Radius();
    float size = toLarge ? initalWheelSize * targetMultiplier : initalWheelSize;
    float seconds = toLarge ? wheelEnlargementTime : wheelReductionTime;
    for (auto& wheel : wheels) {
        if (Tweens::IsTweened(*wheel)) continue;
        // The tween runs on the wheel, which may outlive this zone, so the callback that writes to
        // this object is wrapped in WhileAlive.
        Tweens::Value(wheel.Get(), wheel->Radius(), size, seconds, [wheel](float radius) {
            wheel->SetRadius(radius);
        }).OnComplete(WhileAlive(this, [this, toLarge] { wheelsAreLarge = toLarge; }));
    }
}

void RaceObjectEffectAlterCarPhysics::DeactivateGravity(Object* car) {
    CarController* controller = ControllerOf(car);
    // At exactly the threshold the car keeps its weight.
    if (!controller || controller->CurrentSpeedRaw() <= speedThresholdForAntiGravity) return;
    alteredCar = car;
    controller->Get<RigidBody>()->SetUsesGravity(false);
}

void RaceObjectEffectAlterCarPhysics::ActivateGravity(Object* car) {
    // There is no speed check here, so a car that has slowed down gets its weight back too.
    if (CarController* controller = ControllerOf(car)) controller->Get<RigidBody>()->SetUsesGravity(true);
}

void RaceObjectEffectAlterCarPhysics::OnDestroyed() {
    CarController* controller = ControllerOf(alteredCar.Get());
    if (!controller) return;
    ActivateGravity(alteredCar.Get());
    if (initalWheelSize == 0) return;
    for (auto& wheel : controller->m_WheelColliders) {
        // A tween still running would overwrite the restored radius.
        Tweens::Cancel(*wheel);
        wheel->SetRadius(initalWheelSize);
    }
}
