#include "game/visuals/items/CarAccessory_RoofRack.h"
#include "engine/core/time/Clock.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/scene/Object.h"
#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

REGISTER_COMPONENT(CarAccessory_RoofRack, BaseCarAccessory);

void CarAccessory_RoofRack::Instantiate() {
    if (!baloons) return;
    Vec3 place = baloons->transform.Position();
    _lastPosition = {place.x, yOffset, place.z};
    _lastRotation = baloons->transform.Rotation();
    baloonLength = baloons->Get<SkinnedRenderer>();
    roof = Get<SkinnedRenderer>();
}

// Towards the target value, by that share of the way.
static void Bend(SkinnedRenderer& renderer, size_t shape, float target, float share) {
    renderer.SetBlendShape(shape, Lerp(renderer.BlendShape(shape), target, share));
}

void CarAccessory_RoofRack::UpdateCarVelocity(const Vec3& velocity) {
    if (!baloons) return;
    Transform& place = baloons->transform;
    Vec3 here = place.Position();
    float speed2 = glm::dot(velocity, velocity);
    bool isMoving = speed2 > 0.1f;
    if (isMoving) currentRotation += std::clamp(speed2 / 500 * angleMultiplier, -14.0f, 14.0f);
    Vec3 behind = (here - _lastPosition) * lowerCornerDistanceMultiplier + here + Vec3(0, yOffset * 0.4f, 0);
    Vec3 above = here + Vec3(0, yOffset, -0.1f);
    place.LookAt(Lerp(behind, above, 0.45f));
    Vec3 angles = place.LocalEuler();
    place.SetLocalEuler({angles.x, angles.y, currentRotation});
    _lastPosition = here;
    _lastRotation = Slerp(_lastRotation, place.Rotation(), 0.1f);
    place.SetRotation(_lastRotation);
    if (!isMoving) return;
    Vec3 way = Normalized(GetTransform().DirectionToLocal(velocity));
    Bend(*roof, 0, 50 - way.z * 50, 0.9f);
    Bend(*roof, 1, 50 - way.x * 50, 0.9f);
}

void CarAccessory_RoofRack::UpdateCarAcceleration(const Vec3& acceleration) {
    if (baloonLength) Bend(*baloonLength, 0, acceleration.y * 5, 0.01f);
}

void CarAccessory_RoofRack::UpdateCarRotation(float rotation) {
    if (!baloons) return;
    float target = rotation * 100, pace = std::abs(target) > std::abs(rotationLerp) ? 10.0f : 5.0f;
    rotationLerp = std::clamp(Lerp(rotationLerp, target, Clock::FrameTime() * pace), -15.0f, 15.0f);
    float sway = float(std::sin(2 * Clock::Time())) * (std::abs(rotationLerp * 0.1f) * 0.6f + 0.4f) * 50;
    baloons->transform.SetLocalEuler({rotationLerp - 90, sway, 0});
}
