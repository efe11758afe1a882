#include "game/track/props/loose/DestructibleObject.h"
#include "engine/core/math/Random.h"
#include "engine/physics/Collision.h"
#include "engine/physics/Layers.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/colliders/BoxCollider.h"
#include "engine/render/effects/Trail.h"
#include "engine/scene/motion/Tween.h"
#include "game/race/DizivUzerCamera.h"
#include "game/race/DizivUzerController.h"
#include <algorithm>
#include <glm/geometric.hpp>

REGISTER_COMPONENT(DestructibleObject);

void DestructibleObject::OnStarted() {
    for (const char* tag : {"RaceRoad", "RaceGround", "Player", "RaceDebris"})
        dontCollideWithTags.emplace_back(tag);
    initialFragmentCount = int(seperateParts.size()) + thrownFragmentCount;
}

float DestructibleObject::GetDestructionProgress() const {
    return initialFragmentCount > 0 ? float(thrownFragmentCount) / float(initialFragmentCount) : 0;
}

void DestructibleObject::OnCollisionEnter(const Collision& collision) {
    if (!shouldCheckForCollisions || isCompletelyBroken) return;
    if (std::ranges::find(dontCollideWithTags, collision.object->tag) != dontCollideWithTags.end()) return;
    DealDamage(glm::dot(collision.relativeVelocity, collision.relativeVelocity));
    Explode();
}

void DestructibleObject::DealDamage(float damage) {
    health = std::clamp(health - damage / 10 * (1 - fragmentDurability.At(GetDestructionProgress())), 0.0f,
                        maxHealth);
}

void DestructibleObject::Explode() {
    int intact = int(health * float(initialFragmentCount) / maxHealth);
    isCompletelyBroken = intact < 1;
    while (int(seperateParts.size()) > intact) ThrowNextPart();
    if (auto& race = DizivUzerController::instance) race->dizivUzerCamera->StartShake(0.55f, 0.25f);
}

void DestructibleObject::ThrowNextPart() {
    if (seperateParts.empty()) return;
    Ref<Object> part = seperateParts.front();
    seperateParts.erase(seperateParts.begin());
    ThrowSinglePart(*part);
}

void DestructibleObject::ThrowSinglePart(Object& part) {
    Vec3 place = part.transform.Position(),
         direction = Normalized(place - part.Parent()->transform.Position());
    if (!fragmentParent) fragmentParent = &Object::Create("fragment_parent_" + object->name);
    part.SetParent(fragmentParent.Get());
    part.layer = Layers::ThrownParts;
    part.Add<BoxCollider>();
    auto& body = part.Add<RigidBody>();
    body.AddVelocity((direction + Up * 3.0f) * forceAddedToObjects);
    body.SetAngularVelocity((Normalized(place) - Random::Direction()) * 100.0f);
    body.SetAngularDrag(3); // it tumbles, where it would only whirl
    if (trailMaterial) {
        auto& trail = part.Add<Trail>();
        trail.SetMaterial(trailMaterial);
        trail.castsShadows = false;
        trail.time = 0.5f;
        trail.startWidth = 1;
        trail.endWidth = 0;
        trail.color = trailColorGradient;
    }
    ++thrownFragmentCount;
    onThrowFragment.Raise();
    Tweens::Call(&part, destroyFragmentAfterTime, [&part] { part.Destroy(); });
}
