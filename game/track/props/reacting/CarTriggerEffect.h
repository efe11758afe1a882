#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/SceneEvent.h"

// Tells other props when the player's car comes into its collider, leaves it, hits it or rests on it. All
// events hand over the car's body.
class CarTriggerEffect : public Component {
public:
    SceneEvent onCarEnter, onCarExit, onCarCollisionEnter, onCarStartInCollider;

    void OnCarEnterCall(Object* car) { onCarEnter.Raise(Ref<Object>(car)); }
    void DisableAllTriggers();

    void OnTriggerEnter(Object& other) override { Tell(triggerOnEnter, onCarEnter, other); }
    void OnTriggerExit(Object& other) override { Tell(triggerOnExit, onCarExit, other); }
    void OnCollisionEnter(const Collision& collision) override;
    void OnCollisionStay(const Collision& collision) override;

private:
    static void Tell(bool isWanted, const SceneEvent& event, Object& other);

    bool triggerOnEnter = true, triggerOnExit = true, triggerOnStay = true, triggerOnCollisionEnter = true;

    SCENE_FIELDS(onCarEnter, onCarExit, onCarCollisionEnter, onCarStartInCollider, triggerOnEnter,
                 triggerOnExit, triggerOnStay, triggerOnCollisionEnter)
    SCENE_OPERATIONS(OnCarEnterCall, DisableAllTriggers)
};
