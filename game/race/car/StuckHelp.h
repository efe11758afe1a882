#pragma once
#include "engine/core/math/Math.h"

class CarController;
class RigidBody;

// Gets the player's car on where its wheels alone don't: up steep slopes, and past what it has run into.
class StuckHelp {
public:
    explicit StuckHelp(CarController& car) : car(car) {}

    // Both in each physics step that counts.
    void PushUpSlope(RigidBody& body);
    void TurnFree();

private:
    bool IsOnSlope(const RigidBody& body, float ahead) const;
    bool IsCreepingBack() const;
    Quat AlongRoad() const;
    void TurnAlongRoad();

    CarController& car;
    float slopeTime = 0, stuckTime = 0; // seconds
    float unstuckRotation = 0;          // seconds left of turning
    Quat stuckRotation = NoRotation;    // in which it began
    Vec3 lastPosition{0, 0, 0};
};
