#pragma once
#include "engine/scene/Object.h"
#include "game/race/ghost/GhostPath.h"

class Car3DModel;
class SpecialRaceBase;

// Shows a ghost on its path.
class GhostPlayback {
public:
    // The holder carries the ghost's model, which may still be on its way.
    GhostPlayback(Ptr<Replay> record, float timeScale, Object& holder);

    // One physics step, at so many seconds of race time.
    void Step(float raceTime, const Vec3& playerPosition, Car3DModel* carModel, SpecialRaceBase* specialRace);

private:
    void MoveWheels(Car3DModel& carModel) const;
    void FollowVelocity(Car3DModel* carModel);

    GhostPath path;
    Ref<Object> holder;
    Vec3 lastPosition, lastVelocity{0, 0, 0}, lerpVelocity{0, 0, 0}, lerpAccelleration{0, 0, 0};
};
