#pragma once
#include "game/race/ghost/Replay.h"
#include "game/race_org/MVRace.h"

// Drives a race as a player would, with one finger, and brings home the recording.
class GhostDriver {
public:
    // Of the car, as the physics take them.
    struct Stats {
        float topSpeed = 50, acceleration = 50, handling = 50;
    };

    // How hard the tyres are trusted to hold in bends: the sideways acceleration up to which the finger stays
    // down.
    GhostDriver(const Stats& stats, float trust) : stats(stats), trust(trust) {}

    // None when the car did not come to the finish in any sensible time.
    Ptr<Replay> Drive(const Ptr<MVRace>& race);

private:
    Stats stats;
    float trust;
};
