#pragma once
#include "engine/core/Ptr.h"
#include "game/race/ghost/Replay.h"
#include <optional>

// Follows a recording through the race's time. The recording comes from another player: where it holds
// nonsense, the ghost stays as it was.
class GhostPath {
public:
    // No track reaches so far from its middle.
    static constexpr float FarthestPlace = 1e5f;

    // The time scale stretches the recording to the time that its driver is listed with.
    GhostPath(Ptr<Replay> record, float timeScale);

    // One physics step, at so many seconds of race time. True when a special event has come.
    bool Advance(float raceTime);
    bool IsPlaying() const { return replayIsPlaying; }

    const Pose& Car() const { return car; }
    // What the car pulls, as long as the recording tells.
    const std::optional<Pose>& Special() const { return special; }
    // Degrees: how the front wheels are steered, and how far all have rolled.
    float WheelYaw() const { return wheelYaw; }
    float WheelRotation() const { return wheelRotation; }

private:
    bool SetNextReplayPoint();
    void MoveCar(float share);
    void MoveSpecial(float share);
    void SteerWheels(float share);

    Ptr<Replay> currentGhostReplay;
    float ghostTimeScale;
    bool replayIsPlaying;
    size_t currentIndex = 0; // the segment leads from this sample to the next
    size_t nextEvent = 0;

    Pose car;
    std::optional<Pose> special;
    float wheelYaw = 0, wheelRotation = 0;
};
