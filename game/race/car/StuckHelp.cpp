#include "game/race/car/StuckHelp.h"
#include "engine/core/time/Clock.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/wheels/WheelCollider.h"
#include "game/race/DizivUzerController.h"
#include "game/race/car/CarController.h"
#include <algorithm>
#include <glm/geometric.hpp>

static constexpr float UnstuckTime = 0.75f;
static constexpr float FurthestOnRoad = 6;   // from its middle
static constexpr float FastestCreeping = 12; // mph

static float SquaredDistance(const Vec3& a, const Vec3& b) { return glm::dot(a - b, a - b); }

bool StuckHelp::IsOnSlope(const RigidBody& body, float ahead) const {
    const Transform& place = car.GetTransform();
    auto hit = Physics::Cast({.from = place.Position() + place.Forward() * ahead,
                              .direction = -place.Up(),
                              .length = 5,
                              .layers = 1,
                              .asker = &body});
    float angle = hit ? AngleBetween(hit->normal, Up) : 0;
    return angle > 20 && angle < 60;
}

void StuckHelp::PushUpSlope(RigidBody& body) {
    if (!IsOnSlope(body, 0) && !IsOnSlope(body, 1.5f * (car.ExtraLength() + 1))) {
        slopeTime = 0;
        return;
    }
    slopeTime += Clock::FrameTime();
    float speed = car.CurrentSpeedRaw();
    if (speed * speed >= 3 || slopeTime <= 0.1f || car.GetTransform().Forward().y <= -0.25f) return;
    auto way = [&](size_t rear, size_t front) {
        return Normalized(car.m_WheelColliders[front]->GetTransform().Position() -
                          car.m_WheelColliders[rear]->GetTransform().Position());
    };
    body.SetVelocity((way(2, 0) + way(3, 1)) / 2.0f *
                     std::max(speed, std::clamp(3 * slopeTime, 1.0f, 15.0f)));
}

void StuckHelp::TurnFree() {
    if (Clock::Time() < car.carStartTime + 2) {
        stuckTime = 0;
        return;
    }
    const Transform& place = car.GetTransform();
    bool isStanding = SquaredDistance(place.Position(), lastPosition) < 0.0005f;
    bool isStuck = car.AccelInput() > 0 && (isStanding || IsCreepingBack());
    stuckTime = isStuck ? stuckTime + Clock::FrameTime() : 0;
    if (stuckTime > UnstuckTime && slopeTime == 0 &&
        SquaredDistance(place.Position(), car.projectTransform->transform.Position()) > 0.1f) {
        stuckTime = 0;
        unstuckRotation = UnstuckTime;
        stuckRotation = place.Rotation();
    }
    if (unstuckRotation > 0) TurnAlongRoad();
    lastPosition = place.Position();
}

// Spun round in a bend, it would follow the wall the wrong way, braked by the ground.
bool StuckHelp::IsCreepingBack() const {
    const Transform& place = car.GetTransform();
    float beside = glm::distance(place.Position(), car.projectTransform->transform.Position());
    return beside > FurthestOnRoad && car.CurrentSpeed() < FastestCreeping &&
           glm::dot(place.Forward(), AlongRoad() * Forward) < 0;
}

Quat StuckHelp::AlongRoad() const {
    Quat road = car.projectTransform->transform.Rotation();
    return car.dizivUzerController->reverseRun ? AngleAxis(180, Up) * road : road;
}

void StuckHelp::TurnAlongRoad() {
    car.GetTransform().SetRotation(
        Slerp(stuckRotation, AlongRoad(), (UnstuckTime - unstuckRotation) / UnstuckTime));
    unstuckRotation -= Clock::FrameTime();
}
