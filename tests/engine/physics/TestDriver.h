#pragma once
#include "engine/physics/wheels/WheelCollider.h"
#include "engine/splines/SplineFollower.h"

// Sits on a race car and drives it as the one-thumb race does: it steers by itself along a road and is told
// only whether a finger is down.
class TestDriver : public Component {
public:
    bool isPressed = false;
    std::vector<float> touches;   // when the finger goes down or up, in real seconds
    std::vector<Vec3> path;       // where the car was at each step
    bool isHeld = false;          // as in the countdown
    Ref<SplineFollower> follower; // on the road; none: straight on
    int laps = 0;
    float airTime = 0, longestAirTime = 0;

    // On the scale of the race's stats.
    void SetStats(float speed, float acceleration, float handling);
    float Speed() const;
    std::vector<WheelCollider*> wheels; // front left, front right, rear left, rear right

    void OnStarted() override;
    void OnFixedStep() override;

private:
    void AdvanceFollower();
    float Aim();
    void HelpUpSlopes();
    void Move(float steering, float handbrake);
    void CapSpeed();
    void FlyOrDrive();

    Ref<RigidBody> body;
    float topSpeed = 0; // kilometres an hour
    float extremum = 0, asymptote = 0, release = 0;
    float steeringLimit = 0, oldYaw = 0, torque = 0, lastSpeed = 0, slopeTime = 0;

    SCENE_FIELDS(follower)
};
