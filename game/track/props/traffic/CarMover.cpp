#include "game/track/props/traffic/CarMover.h"
#include "engine/scene/Object.h"
#include <glm/geometric.hpp>

REGISTER_COMPONENT(CarMover);

static constexpr float FarAway = 100000;

void CarMover::Reset() {
    carToMove->transform.SetPosition(moveFrom->transform.Position());
    hasFoundMaxDistance = hasReachedNearEnd = false;
    allowMovement = true;
    oldDistance = FarAway;
}

float CarMover::GetDistance(const Object& playerCollider) const {
    return glm::distance(playerCollider.transform.Position(), carTurningPoint->transform.Position());
}

void CarMover::OnTriggerEnter(Object& other) {
    if (other.tag != "Player") return;
    maxDist = GetDistance(other);
    hasFoundMaxDistance = true;
}

void CarMover::OnTriggerStay(Object& other) {
    if (other.tag != "Player") return;
    if (!hasFoundMaxDistance) OnTriggerEnter(other);
    if (hasReachedNearEnd || !allowMovement) return;
    float distance = GetDistance(other);
    if (oldDistance < distance * 0.95f) { // the player drives away
        allowMovement = false;
        return;
    }
    oldDistance = distance;
    float progress = 1 - distance / maxDist;
    carToMove->transform.SetPosition(
        Lerp(moveFrom->transform.Position(), moveTo->transform.Position(), Clamp01(rate.At(progress))));
    hasReachedNearEnd = progress >= endReachedPercentage;
}
