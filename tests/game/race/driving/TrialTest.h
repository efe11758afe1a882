#pragma once
#include "engine/physics/RigidBody.h"
#include "game/race/DizivUzerController.h"
#include "game/race/car/CarController.h"
#include "game/track/DizivUzerTrack.h"
#include "tests/EngineTest.h"
#include "tools/racer/Habits.h"
#include "tools/racer/Trial.h"

// The race scene without the rest of the game.
class TrialTest : public EngineTest {
protected:
    static inline const Trial::Stats Starter{56, 45, 23};
    static constexpr double Step = 0.02; // real seconds

    static DizivUzerController& Race() { return Trial::Race(); }
    static CarController& Driven() { return *Race().carController; }
    static RigidBody& Body() { return *Driven().Get<RigidBody>(); }

    // False when it has not come about within half a minute.
    static bool DriveUntil(Thumb& thumb, const std::function<bool()>& condition) {
        for (int steps = 0; steps < 1500 && !condition(); ++steps) {
            thumb.Move();
            Loop::Frame(Step);
        }
        return condition();
    }
    static bool DriveFor(Thumb& thumb, float seconds) {
        float end = Race().GetRaceTimeUnstopped() + seconds;
        return DriveUntil(thumb, [&] { return Race().GetRaceTimeUnstopped() >= end; });
    }
};
