#include "game/visuals/decoration/MovePlaneAlongAxis.h"
#include "engine/core/math/Random.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "game/visuals/GetRandomColor.h"
#include <glm/geometric.hpp>

REGISTER_COMPONENT(MovePlaneAlongAxis);

void MovePlaneAlongAxis::OnStarted() {
    startPosition = GetTransform().Position();
    startDistance = glm::distance(startPosition, endPosition->transform.Position());
    timerEnd = timeCheck + initialTimeOffset;
    randomColor = object->GetInChildren<GetRandomColor>();
}

void MovePlaneAlongAxis::OnUpdate() {
    constexpr float FullSpeed = 0.06f, HeldSpeed = 0.03f;
    float distance = glm::distance(GetTransform().Position(), endPosition->transform.Position());
    float progress = (startDistance - distance) / startDistance;
    if (!hasPassedStopPoint && progress <= stopPoint) {
        Advance();
        if (!canMove) speed = HeldSpeed;
    } else if (hasPassedStopPoint || canMove) {
        hasPassedStopPoint = true;
        Advance();
        speed = FullSpeed;
    }
    if (distance < startDistance / 100) Reset();
}

void MovePlaneAlongAxis::Advance() {
    float time = Clock::FrameTime() * Clock::TimeScale();
    if (isActive) {
        movement += time;
        Transform& place = GetTransform();
        place.SetPosition(Lerp(place.Position(), endPosition->transform.Position(), movement / 100 * speed));
        return;
    }
    timePassed += time;
    if (timePassed < timerEnd) return;
    RollForFlight();
    timePassed = 0;
}

// Each miss makes the next flight more likely.
void MovePlaneAlongAxis::RollForFlight() {
    isActive = Random::Range(0.0f, 1.0f) < randomThreshold;
    if (!isActive)
        randomThreshold += 0.1f;
    else if (randomColor)
        randomColor->UpdateMaterialSettings();
}

void MovePlaneAlongAxis::Reset() {
    GetTransform().SetPosition(startPosition);
    hasPassedStopPoint = isActive = false;
    timePassed = movement = 0;
    randomThreshold = FirstThreshold;
    timerEnd = timeCheck;
}
