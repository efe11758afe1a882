#pragma once
#include "engine/core/math/Math.h"
#include <optional>

class DizivUzerController;
class Object;

// Drives the car along the road: the player only presses and lets go. Two followers run ahead of it, one in
// the middle of the road and one on the racing line, and it steers to between them.
class RaceDriver {
public:
    explicit RaceDriver(DizivUzerController& race) : race(race) {}

    // Back to the start line.
    void Reset();
    // The car may go.
    void Start();
    // Both before each move of the car.
    void AdvanceFollowers();
    void Drive();

    // For those who lay out tracks: logs when the road just ahead turns back on the car.
    void CheckForSharpCorner() const;

    const Vec3& MoveDirection() const { return carMoveDirection; }

private:
    bool IsFollowerReached() const;
    void AdvanceFollower();
    void SetSplineOptimalFollow(double percent);
    void WatchLine();
    void FreeStuckCar();
    Vec3 FindLiftPlace();
    const Object* FindObstacle() const;
    bool IsLost() const;
    bool IsBehindWall() const;
    Quat GetStuckRotation() const;
    void NoteProgress();
    void Aim();
    void FeelGround();

    DizivUzerController& race;
    double lastSplineMove = 0; // when the follower last went on
    double lastLift = 0;       // of the car onto the road
    float pressedInVain = 0;   // for how many seconds since lastSplineMove
    bool isLineAhead = false;  // between the car and the follower
    std::optional<Vec3> lastLiftPlace;
    float maxSteerLerp = 0; // degrees
    float steering = 0, handbreak = 0;
    Vec3 carMoveDirection{0, 0, 0};
    bool isOutside = false;  // of the road
    float outSideFloat = 0;  // how hard the ground beside the road brakes
    float outSideVolume = 0; // how loud it is
};
