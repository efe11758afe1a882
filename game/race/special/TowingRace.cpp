#include "game/race/special/TowingRace.h"
#include "engine/core/time/Clock.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/colliders/BoxCollider.h"
#include "engine/physics/joints/Joint.h"
#include "engine/physics/wheels/WheelCollider.h"
#include "engine/render/Renderer.h"
#include "game/race/car/CarController.h"
#include "game/visuals/cars/Car3DModel.h"
#include <algorithm>
#include <glm/geometric.hpp>

REGISTER_COMPONENT(TowingRace, SpecialRaceBase);

static constexpr float HelpingBelow = 2;     // units a second: so slowly its wheels are driven too
static constexpr float SettlingTime = 0.15f; // after a lift
static constexpr float UsualReach = 3.1f;    // of cars that are not stretched, for which the hook is made

// From the car's middle to the end of its body.
static float Reach(const Car3DModel& car) {
    const Renderer& body = car.GetCarBodyRenderer();
    Vec3 rear = body.GetTransform().PointToWorld({0, 0, body.MeshBounds().Min().z});
    return glm::dot(car.GetTransform().Position() - rear, car.GetTransform().Forward());
}

void TowingRace::Hitch(Joint& hook) {
    Towed().SetActive(true);
    float length = carController->GetTransform().LocalScale().z;
    if (auto& model = carController->carModel) overhang = std::max(Reach(*model) - length - UsualReach, 0.0f);
    PlaceBehindCar();
    hook.anchor = {0, 0.5f, (-3 - (length - 1) * 0.5f) / length};
    hook.Connect(*Towed().Get<RigidBody>());
    joint = &hook;
    towedCollider = Towed().Get<BoxCollider>();
}

void TowingRace::PlaceBehindCar() {
    const Transform& car = carController->GetTransform();
    Transform& towed = Towed().transform;
    towed.SetPosition(car.Position() - car.Forward() * (car.LocalScale().z + 3.5f + overhang) -
                      car.Up() * 0.1f);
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
    float distance = std::max(4.5f * scale, Reach(car) + 0.4f * scale);
    hung.SetPosition(mount ? mount->transform.Position() : place.Position() - place.Forward() * distance);
    lookAlike.SetParent(car.object);
    hung.SetLocalPosition(hung.LocalPosition() * Vec3(1, 0, 1));
    Vec3 forward = (rotationReference ? *rotationReference : place).Forward();
    hung.SetRotation(LookRotation(FacesBackwards() ? -forward : forward));
    hung.SetLocalScale(hung.LocalScale() * scale);
}
