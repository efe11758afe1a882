#include "game/race/special/Cargo.h"
#include "engine/core/math/Random.h"
#include "engine/core/time/Clock.h"
#include "engine/physics/Layers.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/colliders/BoxCollider.h"
#include <glm/geometric.hpp>

REGISTER_COMPONENT(Cargo);

static constexpr float WidestLean = 16; // degrees

bool Cargo::Shake(const Vec3& before, const Vec3& after) {
    if (isLoose) return false;
    float seconds = Clock::StepLength();
    Vec3 jolt = (after - before) / seconds;
    hold -= std::max(glm::length(jolt) - harmlessJolt, 0.0f) * seconds;
    if (hold <= 0) {
        ThrowOff(before);
        return true;
    }
    sway = Lerp(sway, object->Parent()->transform.DirectionToLocal(jolt) * lean, 0.2f);
    GetTransform().SetLocalEuler(glm::clamp(Vec3(-sway.z, 0, sway.x), -WidestLean, WidestLean));
    return false;
}

void Cargo::ThrowOff(const Vec3& velocity) {
    isLoose = true;
    object->layer = Layers::ThrownParts;
    object->Add<BoxCollider>();
    auto& body = object->Add<RigidBody>();
    body.SetDrag(0.6f);
    body.SetVelocity(velocity + Up * jump);
    body.SetAngularVelocity(Random::Direction() * jump);
}
