/*
 * Passes physics callbacks on as scene events, each behind its own switch, once Tell has
 * recognised the car's body. OnCarEnterCall raises its event directly, without the switches or
 * that check.
 */
#include "game/track/props/reacting/CarTriggerEffect.h"
#include "engine/physics/Collision.h"
#include "engine/physics/Layers.h"
#include "engine/scene/Object.h"

REGISTER_COMPONENT(CarTriggerEffect);

void CarTriggerEffect::DisableAllTriggers() {
    triggerOnEnter = triggerOnExit = triggerOnStay = triggerOnCollisionEnter = false;
}

void CarTriggerEffect::OnCollisionEnter(const Collision& collision) {
    Tell(triggerOnCollisionEnter, onCarCollisionEnter, *collision.object);
}

// Raises the event at each call, not just at the first contact.
void CarTriggerEffect::OnCollisionStay(const Collision& collision) {
    Tell(triggerOnStay, onCarStartInCollider, *collision.object);
}

void CarTriggerEffect::Tell(bool isWanted, const SceneEvent& event, Object& other) {
    // All three must match; the tag alone is not enough.
    bool isCarBody = other.tag == "Player" && other.layer == Layers::CarBody &&
                     other.name.find("Body") != std::string::npos;
    if (isWanted && isCarBody) event.Raise(Ref<Object>(&other));
}
