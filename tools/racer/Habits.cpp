#include "tools/racer/Habits.h"
#include "engine/core/math/Random.h"
#include "engine/core/time/Clock.h"
#include "game/data/races/MVRace.h"
#include "game/race/DizivUzerController.h"
#include "game/race/car/CarController.h"
#include "game/track/Course.h"
#include "game/track/DizivUzerTrack.h"
#include <algorithm>

static double PlaceOnRoad() {
    const DizivUzerController& race = *DizivUzerController::instance;
    return race.currentLevelObj->roadPath->Project(race.carController->GetTransform().Position());
}

struct Timing {
    float lift;           // units before a bend begins, at 30 units a second
    float press;          // and before it ends
    float fast, crawling; // units a second: it lifts above the one, and presses below the other
};

static Thumb::Habit LiftForBends(const Timing& inCars) {
    return [inCars, isDown = true]() mutable {
        constexpr Timing InTrucks{46, 14, 20, 13};
        auto& run = DizivUzerController::currentRace;
        const Timing& timing = run && run->special == "monster" ? InTrucks : inCars;
        const DizivUzerController& race = *DizivUzerController::instance;
        if (!race.currentLevelObj) return isDown; // a test drive changes its track
        const Course& course = *race.currentLevelObj->object->GetInChildren<Course>();
        float speed = race.carController->CurrentSpeedRaw();
        double here = PlaceOnRoad(), unit = (race.reverseRun ? -1 : 1) / double(course.Road().Length());
        // The faster, the earlier.
        float from = timing.press, to = std::max(timing.lift * speed * speed / (30 * 30), from + 6);
        bool isBendNear = false;
        for (float ahead = from; ahead <= to; ++ahead) isBendNear |= course.IsSharpAt(here + ahead * unit);
        return isDown = !isBendNear || speed < (isDown ? timing.fast : timing.crawling);
    };
}

Thumb::Habit Habits::Stubborn() {
    return [] { return true; };
}

Thumb::Habit Habits::Skilled() { return LiftForBends({28, 16, 22, 14}); }

// What is late had better begin early.
Thumb::Habit Habits::ByHand(int seed) {
    return [habit = LiftForBends({28, 24, 24, 18}), chance = SeededRandom(seed), isDown = true,
            isWanted = true, due = 0.0]() mutable {
        double now = Clock::RealSeconds();
        if (habit() != isWanted) {
            isWanted = !isWanted;
            due = now + 0.001 * (30 + chance.Next(170));
        }
        if (now >= due) isDown = isWanted;
        return isDown;
    };
}

Thumb::Habit Habits::Erratic(int seed, float longest) {
    return [longest, chance = SeededRandom(seed), isDown = false, change = 0.0]() mutable {
        if (Clock::RealSeconds() < change) return isDown;
        change = Clock::RealSeconds() + longest * float(chance.Next(1000)) / 1000;
        return isDown = !isDown;
    };
}
