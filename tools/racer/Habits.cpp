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

static Habits::Timing UsualTiming() {
    auto& race = DizivUzerController::currentRace;
    return race && race->special == "monster" ? Habits::Timing{46, 14, 20, 13} : Habits::Timing{};
}

Thumb::Habit Habits::Stubborn() {
    return [] { return true; };
}

Thumb::Habit Habits::Skilled(const std::optional<Timing>& given) {
    return [given, isDown = true]() mutable {
        Timing timing = given.value_or(UsualTiming());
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

Thumb::Habit Habits::Erratic(int seed, float longest) {
    return [longest, chance = SeededRandom(seed), isDown = false, change = 0.0]() mutable {
        if (Clock::RealSeconds() < change) return isDown;
        change = Clock::RealSeconds() + longest * float(chance.Next(1000)) / 1000;
        return isDown = !isDown;
    };
}
