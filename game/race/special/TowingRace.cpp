#include "game/race/special/TowingRace.h"
#include "engine/core/time/Clock.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/colliders/BoxCollider.h"
#include "engine/physics/joints/Joint.h"
#include "engine/physics/wheels/WheelCollider.h"
#include "game/race/car/CarController.h"
#include "game/visuals/cars/Car3DModel.h"

REGISTER_COMPONENT(TowingRace, SpecialRaceBase);

static constexpr float HelpingBelow = 2;     // units a second: so slowly its wheels are driven too
static constexpr float SettlingTime = 0.15f; // after a lift

void TowingRace::Hitch(Joint& hook) {
    Towed().SetActive(true);
    PlaceBehindCar();
    float length = carController->GetTransform().LocalScale().z;
    hook.anchor = {0, 0.5f, (-3 - (length - 1) * 0.5f) / length};
    hook.Connect(*Towed().Get<RigidBody>());
    joint = &hook;
    towedCollider = Towed().Get<BoxCollider>();
}

void TowingRace::PlaceBehindCar() {
    const Transform& car = carController->GetTransform();
    Transform& towed = Towed().transform;
    towed.SetPosition(car.Position() - car.Forward() * (car.LocalScale().z + 3.5f) - car.Up() * 0.1f);
    towed.SetRotation(car.Rotation() * AngleAxis(FacesBackwards() ? 180 : 0, Up));
}

void TowingRace::OnCarLifted(float seconds) { carriedUntil = Clock::Time() + seconds + SettlingTime; }
bool TowingRace::IsCarried() const { return Clock::Time() < carriedUntil; }

void TowingRace::OnUpdateCar(CarController& car) {
    if (!IsHitched()) return;
    if (IsCarried()) {
        PlaceBehindCar();
        RigidBody& body = *Towed().Get<RigidBody>();
        body.SetVelocity(car.Get<RigidBody>()->Velocity());
        body.SetAngularVelocity(Vec3(0));
    }
    float torque = car.CurrentSpeedRaw() < HelpingBelow ? car.m_WheelColliders[0]->MotorTorque() : 0;
    for (auto& wheel : m_WheelColliders) wheel->SetMotorTorque(torque);
    SetWheels();
}

void TowingRace::SetWheels() {
    for (size_t i = 0; i < wheels.size(); ++i) {
        Transform& shown = wheels[i]->transform;
        Pose pose = m_WheelColliders.at(i)->WorldPose();
        shown.SetPosition(pose.position);
        shown.SetRotation(pose.rotation);
        shown.SetLocalPosition(shown.LocalPosition() + Up * wheelLift);
    }
}

Replay::Vector3Serializer TowingRace::GetSpecialPosition() const {
    return Replay::Vector3Serializer(Towed().transform.Position());
}

Replay::Vector3NormalSerializer TowingRace::GetSpecialForward() const {
    return Replay::Vector3NormalSerializer(Towed().transform.Forward());
}

void TowingRace::HangBehind(Object& lookAlike, Car3DModel& car, const Transform* rotationReference,
                            float scale) const {
    const Transform& place = car.GetTransform();
    Transform& hung = lookAlike.transform;
    lookAlike.SetActive(true);
    // A lorry's mount is its saddle.
    Object* mount = car.extraLength > 0 ? nullptr : car.GetAccessoryPlacementTransform("back_pos");
    hung.SetPosition(mount ? mount->transform.Position() : place.Position() - place.Forward() * 4.5f * scale);
    lookAlike.SetParent(car.object);
    hung.SetLocalPosition(hung.LocalPosition() * Vec3(1, 0, 1));
    Vec3 forward = (rotationReference ? *rotationReference : place).Forward();
    hung.SetRotation(LookRotation(FacesBackwards() ? -forward : forward));
    hung.SetLocalScale(hung.LocalScale() * scale);
}
