#include "game/visuals/items/CarAccessory_SetAnimationBasedOnSpeed.h"
#include "engine/animation/Animator.h"
#include <cmath>
#include <glm/geometric.hpp>

REGISTER_COMPONENT(CarAccessory_SetAnimationBasedOnSpeed, BaseCarAccessory);

void CarAccessory_SetAnimationBasedOnSpeed::UpdateCarVelocity(const Vec3& velocity) {
    _animator->SetFloat("Blend", Clamp01(glm::length(velocity) / 20));
}

void CarAccessory_SetAnimationBasedOnSpeed::UpdateCarRotation(float rotation) {
    if (std::abs(rotation) > std::abs(rotationLerp)) rotationLerp = rotation;
    rotationLerp = Lerp(rotationLerp, 0.0f, 0.1f);
    _animator->SetFloat("Blend", Clamp01(std::abs(rotationLerp * 2.5f)));
}
