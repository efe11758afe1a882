#include "game/visuals/cars/motion/CarPose.h"
#include "engine/core/math/Random.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/visuals/cars/Car3DModel.h"
#include "game/visuals/cars/motion/RotateByAmount2.h"

// Screens use the model as soon as it is there, before it starts.
void CarPose::TakeStart() {
    if (std::exchange(hasStart, true)) return;
    if (!car.renders.empty() && car.renders[0]) {
        bodyStartPosition = car.renders[0]->GetTransform().LocalPosition();
        bodyStartRotation = car.renders[0]->GetTransform().LocalRotation();
    }
    for (auto& wheel : car.carWheels)
        wheelRotations.push_back(wheel ? wheel->transform.LocalEuler() : Vec3(0));
}

void CarPose::Jump(bool withSound) {
    TakeStart();
    Object& body = *car.GetCarBodyRenderer().object;
    Vec3 start = bodyStartPosition;
    Quat rotation = bodyStartRotation;
    Tweens::MoveLocal(body, start + Vec3(0, Random::Range(8.0f, 16.0f), 0), 0.133f)
        .OnComplete([&body, start] { Tweens::MoveLocal(body, start, 0.133f).With(Ease::Spring); });
    Quat raised = Euler(ToEuler(rotation) + Vec3(Random::Range(-6.0f, -3.0f), 0, 0));
    Tweens::Rotate(body, raised, 0.133f).OnComplete([&body, rotation] {
        Tweens::Rotate(body, rotation, 0.2f).With(Ease::Spring);
    });
    if (withSound) MVSoundManager::Play(&MVSoundManager::ss_CarBump);
}

void CarPose::Shake(float time, float delay) {
    TakeStart();
    Object& body = *car.GetCarBodyRenderer().object;
    int last = int(time * 8);
    for (int i = 0; i <= last; ++i) {
        float start = delay + float(i) * 0.125f;
        if (i == last) {
            Tweens::Rotate(body, bodyStartRotation, 0.3f).Delay(start).With(Ease::Spring);
            break;
        }
        float roll = Random::Range(1.0f, 3.0f) * (i % 2 == 0 ? 1.0f : -1.0f);
        Tweens::Rotate(body, Euler(ToEuler(bodyStartRotation) + Vec3(0, 0, roll)), 0.1f)
            .Delay(start)
            .With(Ease::QuadOut);
    }
}

void CarPose::Set(int pose) {
    TakeStart();
    if (pose == -1) SteerWheels(0);
    if (pose != 0) return;
    SteerWheels(-35);
    car.GetCarBodyRenderer().GetTransform().SetLocalEuler(ToEuler(bodyStartRotation) - Vec3(0, 0, 7));
}

void CarPose::Return() {
    TakeStart();
    Object& body = *car.GetCarBodyRenderer().object;
    Tweens::Cancel(body); // a shake or a hop
    Tweens::MoveLocal(body, bodyStartPosition, 0.3f).With(Ease::QuadOut);
    Tweens::Rotate(body, bodyStartRotation, 0.3f).With(Ease::QuadOut);
}

void CarPose::TurnWheels(float speed) {
    TakeStart();
    for (auto& wheel : car.carWheels) wheel->Add<RotateByAmount2>().rotateAmount = {speed, 0, 0};
}

void CarPose::SteerWheels(float offset) {
    TakeStart();
    for (size_t i = 0; i < std::min<size_t>(car.carWheels.size(), 2); ++i) {
        auto* spin = car.carWheels[i]->Get<RotateByAmount2>();
        if (!spin) continue;
        spin->SetLocalOffset(offset);
        if (offset == 0) car.carWheels[i]->transform.SetLocalEuler(wheelRotations.at(i));
    }
}

void CarPose::StopWheels() {
    auto* spin =
        car.carWheels.empty() || !car.carWheels[0] ? nullptr : car.carWheels[0]->Get<RotateByAmount2>();
    if (!spin) return;
    auto forAll = [this](auto&& action) {
        for (size_t i = 0; i < car.carWheels.size(); ++i)
            if (car.carWheels[i]) action(*car.carWheels[i], i);
    };
    Tweens::Value(&car, spin->rotateAmount.x, 0, 0.5f, [forAll](float speed) {
        forAll([&](Object& wheel, size_t) {
            if (auto* wheelSpin = wheel.Get<RotateByAmount2>()) wheelSpin->rotateAmount = {speed, 0, 0};
        });
    }).OnComplete([this, forAll] {
        forAll([&](Object& wheel, size_t i) {
            if (auto* wheelSpin = wheel.Get<RotateByAmount2>()) wheelSpin->Destroy();
            wheel.transform.SetLocalEuler(wheelRotations.at(i));
        });
    });
}
