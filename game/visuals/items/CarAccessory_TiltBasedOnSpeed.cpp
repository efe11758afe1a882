#include "game/visuals/items/CarAccessory_TiltBasedOnSpeed.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include <cmath>
#include <glm/geometric.hpp>

REGISTER_COMPONENT(CarAccessory_TiltBasedOnSpeed, BaseCarAccessory);

void CarAccessory_TiltBasedOnSpeed::Instantiate() { _startRotation = GetTransform().LocalRotation(); }

void CarAccessory_TiltBasedOnSpeed::Lean(const Vec3& degrees) {
    GetTransform().SetLocalEuler(ToEuler(_startRotation) + degrees);
}

// Faster out than back.
void CarAccessory_TiltBasedOnSpeed::UpdateCarAcceleration(const Vec3& acceleration) {
    Vec3 target = GetTransform().DirectionToLocal(AngleAxis(-90, Up) * acceleration) * 50.0f * _tiltAxis;
    float pace = glm::length(target) > glm::length(_lastRotation) ? 10.0f : 5.0f;
    _lastRotation = Lerp(_lastRotation, target, Clock::FrameTime() * pace);
    Lean(_lastRotation);
}

void CarAccessory_TiltBasedOnSpeed::UpdateCarRotation(float rotation) {
    float target = rotation * 100, pace = std::abs(target) > std::abs(rotationLerp) ? 10.0f : 5.0f;
    rotationLerp = Lerp(rotationLerp, target, Clock::FrameTime() * pace);
    Lean({0, 0, rotationLerp});
}
