#pragma once
#include "engine/scene/Object.h"
#include "game/race/ghost/Replay.h"

class Car3DModel;
class SpecialRaceBase;

// Moves the ghost along its recording.
class GhostPlayback {
public:
    // The holder of the ghost's model, which may still be on its way. The time scale stretches the recording
    // to the time that its driver is listed with.
    void NewStartReplay(Ptr<Replay> record, float timeScale, Object& holder);
    // One physics step, at so many seconds of race time.
    void Step(float raceTime, const Vec3& playerPosition, Car3DModel* carModel, SpecialRaceBase* specialRace);

    bool IsPlaying() const { return replayIsPlaying; }

private:
    struct Sample {
        Vec3 position{0, 0, 0}, forward{0, 0, 1};
    };
    struct Segment {
        Sample start, end;

        Sample At(float share) const;
    };

    void SetNextReplayPoint(SpecialRaceBase* specialRace);
    // Answers how far it has moved.
    float MoveHolder(float share);
    void MoveWheels(Car3DModel& carModel, float share);
    void FollowVelocity(Car3DModel* carModel);

    Ptr<Replay> currentGhostReplay;
    Ref<Object> holder;
    bool replayIsPlaying = false;
    float ghostTimeScale = 1;
    size_t nextIndex = 0, nextEvent = 0;
    float currentTimestep = 0, nextTimestep = 0;
    Segment path, specialPath;
    bool movesSpecial = false;
    float startWheelYaw = 0, endWheelYaw = 0;
    float wheelRotation = 0; // degrees
    Vec3 lastPosition{0, 0, 0}, lastVelocity{0, 0, 0}, lerpVelocity{0, 0, 0}, lerpAccelleration{0, 0, 0};
};
