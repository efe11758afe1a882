#pragma once
#include "engine/core/Event.h"
#include "engine/core/math/Curve.h"
#include "engine/render/Material.h"
#include "engine/scene/Component.h"

// Loses its parts one after the other, as many as it is damaged by what it hits.
class DestructibleObject : public Component {
public:
    std::vector<Ref<Object>> seperateParts; // that are left, in the order in which they come off
    Event<> onThrowFragment;
    AssetPtr<Material> trailMaterial; // none: parts fly without a trail
    Gradient trailColorGradient;
    Curve fragmentDurability; // over the destruction's progress: at 1 nothing hurts, above it hits heal

    void SetShouldCheckForCollisions(bool set) { shouldCheckForCollisions = set; }
    void ThrowNextPart();
    // The share of its parts that have come off.
    float GetDestructionProgress() const;

    void OnStarted() override;
    void OnCollisionEnter(const Collision& collision) override;

private:
    void DealDamage(float damage);
    void Explode();
    void ThrowSinglePart(Object& part);

    float maxHealth = 100, health = 100;
    float forceAddedToObjects = 10;
    Ref<Object> fragmentParent; // none: it is made with the first throw
    bool shouldCheckForCollisions = false;
    float destroyFragmentAfterTime = 7;
    std::vector<std::string> dontCollideWithTags;

    bool isCompletelyBroken = false;
    int initialFragmentCount = 0, thrownFragmentCount = 0;

    SCENE_FIELDS(seperateParts, maxHealth, health, forceAddedToObjects, fragmentParent,
                 shouldCheckForCollisions, trailMaterial, fragmentDurability, trailColorGradient,
                 destroyFragmentAfterTime, dontCollideWithTags)
    SCENE_OPERATIONS(SetShouldCheckForCollisions, ThrowNextPart)
};
