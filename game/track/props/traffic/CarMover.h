#pragma once
#include "engine/core/math/Curve.h"
#include "engine/scene/Component.h"

// A scenery car that pulls out as the player comes closer to it.
class CarMover : public Component {
public:
    void Reset();
    // To where the player turns.
    float GetDistance(const Object& playerCollider) const;

    void OnStarted() override { Reset(); }
    void OnTriggerEnter(Object& other) override;
    void OnTriggerStay(Object& other) override;

private:
    Ref<Object> carToMove, moveFrom, moveTo, carTurningPoint;
    Curve rate;                        // share of its way by the player's
    float endReachedPercentage = 0.9f; // of the player's way

    float maxDist = 1, oldDistance = 0;
    bool hasFoundMaxDistance = false, hasReachedNearEnd = false, allowMovement = true;

    SCENE_FIELDS(carToMove, moveFrom, moveTo, carTurningPoint, rate, endReachedPercentage)
};
