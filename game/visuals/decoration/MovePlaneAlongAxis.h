#pragma once
#include "engine/scene/Component.h"

class GetRandomColor;

// An aircraft that flies over now and then, in another colour each time.
class MovePlaneAlongAxis : public Component {
public:
    // Whether it may fly beyond its stop point.
    void ForceMovement() { canMove = true; }
    void StopMovement() { canMove = false; }

    void OnStarted() override;
    void OnUpdate() override;

private:
    static constexpr float FirstThreshold = 0.5f;

    void Advance();
    void RollForFlight();
    void Reset();

    Ref<Object> endPosition;
    float timeCheck = 10;         // between two rolls for a flight
    float initialTimeOffset = -5; // of the first one
    float speed = 0;
    float stopPoint = 0; // share of the way
    float randomThreshold = FirstThreshold;
    bool isActive = false, canMove = true;

    Vec3 startPosition{0, 0, 0};
    float startDistance = 0, timePassed = 0, timerEnd = 0;
    float movement = 0; // time in the air
    bool hasPassedStopPoint = false;
    Ref<GetRandomColor> randomColor;

    SCENE_FIELDS(endPosition, timeCheck, initialTimeOffset, speed, stopPoint, randomThreshold, isActive,
                 canMove)
    SCENE_OPERATIONS(ForceMovement, StopMovement)
};
