#include "tests/engine/physics/TestDriver.h"
#include "engine/core/time/Clock.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include <algorithm>
#include <glm/geometric.hpp>
#include <limits>

REGISTER_COMPONENT(TestDriver);

static constexpr float MilesAnHour = 2.2369363f;
static constexpr float FullTorque = 12000, TractionControl = 0.8f, SteerHelp = 0.6f, DownForce = 100;
static constexpr float FollowerStep = 0.005f;

void TestDriver::SetStats(float speed, float acceleration, float handling) {
    topSpeed = 20 + 230 * Clamp01(speed / 150);
    extremum = handling / 150 + 0.6f;
    asymptote = handling / 150 + 0.5f;
    for (WheelCollider* wheel : wheels) {
        FrictionCurve forward = wheel->ForwardFriction(), sideways = wheel->SidewaysFriction();
        forward.extremumValue = acceleration / 150 + 0.6f;
        forward.asymptoteValue = acceleration / 150 + 0.3f;
        forward.stiffness = acceleration / 600 + 0.8f;
        sideways.stiffness = handling / 200 + 0.85f;
        wheel->SetForwardFriction(forward);
        wheel->SetSidewaysFriction(sideways);
    }
}

float TestDriver::Speed() const { return body->Speed(); }

void TestDriver::OnStarted() {
    body = Get<RigidBody>();
    wheels = object->GetAllInChildren<WheelCollider>();
    SetStats(50, 50, 50);
    torque = FullTorque * (1 - TractionControl);
    oldYaw = GetTransform().EulerAngles().y;
}

void TestDriver::OnFixedStep() {
    for (float touch : touches) isPressed ^= path.size() == size_t(std::lround(touch * 50));
    path.push_back(GetTransform().Position());
    float steering = 0;
    float speed = Speed() * MilesAnHour, handbrake = isHeld ? 1 : 0;
    if (follower) {
        AdvanceFollower();
        steering = Aim();
        if (!isPressed && speed > 40) handbrake = 0.2f;
    }
    steeringLimit = std::clamp(Lerp(steeringLimit, isPressed ? 30.0f : 50.0f, 0.25f), 30.0f, 50.0f);
    Move(steering, handbrake);
}

void TestDriver::AdvanceFollower() {
    for (int pass = 0; pass <= 100; ++pass) {
        Vec3 way = follower->Result().position - GetTransform().Position();
        if (glm::dot(way, way) >= 3 * Speed() * MilesAnHour + 20) return;
        double next = follower->Percent() + FollowerStep;
        laps += next >= 1;
        follower->SetPercent(next >= 1 ? next - 1 : next);
    }
}

float TestDriver::Aim() {
    Vec3 forward = GetTransform().Forward(), way = follower->Result().position - GetTransform().Position();
    forward.y = way.y = 0;
    float angle = SignedAngle(forward, way, Up);
    if (std::abs(angle) > 160) angle = std::copysign(90.0f, angle);
    return std::clamp(angle / 30, -1.0f, 1.0f);
}

void TestDriver::HelpUpSlopes() {
    const Transform& transform = GetTransform();
    bool isSteep = false;
    for (float ahead : {0.0f, 1.5f}) {
        auto hit = Physics::Cast({.from = transform.Position() + transform.Forward() * ahead,
                                  .direction = -transform.Up(),
                                  .length = 5,
                                  .layers = 1,
                                  .asker = body.Get()});
        float angle = hit ? AngleBetween(hit->normal, Up) : 0;
        isSteep |= angle > 20 && angle < 60;
    }
    slopeTime = isSteep ? slopeTime + Clock::FrameTime() : 0;
    if (slopeTime <= 0.1f || Speed() * Speed() >= 3 || transform.Forward().y <= -0.25f) return;
    auto place = [&](size_t wheel) { return wheels[wheel]->GetTransform().Position(); };
    Vec3 ahead = (Normalized(place(0) - place(2)) + Normalized(place(1) - place(3))) / 2.0f;
    body->SetVelocity(ahead * std::max(Speed(), std::clamp(3 * slopeTime, 1.0f, 15.0f)));
}

void TestDriver::Move(float steering, float handbrake) {
    if (isPressed && !isHeld) HelpUpSlopes();
    wheels[0]->SetSteerAngle(steering * steeringLimit);
    wheels[1]->SetSteerAngle(steering * steeringLimit);

    float yaw = GetTransform().EulerAngles().y, turned = DeltaAngle(oldYaw, yaw);
    if (std::abs(turned) < 10) body->SetVelocity(AngleAxis(turned * SteerHelp, Up) * body->Velocity());
    oldYaw = yaw;

    release = Lerp(release, isPressed ? 0.0f : 1.0f, 0.1f);
    FrictionCurve sideways = wheels[0]->SidewaysFriction();
    sideways.extremumValue = extremum + 0.5f * release;
    sideways.asymptoteValue = asymptote + 0.5f * release;
    for (WheelCollider* wheel : wheels) {
        wheel->SetSidewaysFriction(sideways);
        wheel->SetMotorTorque(isPressed ? torque / 4 : 0);
        wheel->SetBrakeTorque(handbrake > 0 ? std::numeric_limits<float>::max() : 0);
    }
    CapSpeed();
    FlyOrDrive();
    torque =
        isHeld ? FullTorque * (1 - TractionControl) : std::min(FullTorque, torque + 20 * TractionControl);
}

void TestDriver::CapSpeed() {
    float speed = Speed(), most = topSpeed / 3.6f;
    if (!isPressed) most = std::min(most, lastSpeed);
    if (speed > most) body->SetVelocity(body->Velocity() * (most / speed));
    lastSpeed = std::min(speed, isPressed ? speed : most);
}

void TestDriver::FlyOrDrive() {
    const Transform& transform = GetTransform();
    if (airTime < 0.05f)
        body->AddForce(-transform.Up() * DownForce * Speed());
    else
        body->AddForce(-Up * 0.75f * DownForce * Speed());
    bool isOnGround = false;
    for (WheelCollider* wheel : wheels) isOnGround |= wheel->GroundContact() != nullptr;
    if (isOnGround) {
        airTime = 0;
        body->SetAngularDrag(0.05f);
        return;
    }
    airTime += Clock::FrameTime();
    longestAirTime = std::max(longestAirTime, airTime);
    Vec3 spin = body->AngularVelocity();
    Vec3 up = AngleAxis(glm::length(spin) * Degrees / 10, spin) * transform.Up();
    body->AddTorque(glm::cross(up, Up) * 100.0f);
    body->SetAngularDrag(std::clamp(2 * airTime + 0.25f, 0.0f, 2.0f));
}
