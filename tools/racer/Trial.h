#pragma once
#include "engine/core/Fields.h"
#include "engine/core/Ptr.h"
#include "tools/racer/Thumb.h"
#include <optional>

class DizivUzerController;
struct Car;
struct MVRace;

// The race scene without the menus that lead to it, on virtual time.
class Trial {
public:
    // Of the car, as the physics take them.
    struct Stats {
        float topSpeed = 50, acceleration = 50, handling = 50;
        std::string model; // none: the scene's own

        FIELDS(topSpeed, acceleration, handling, model)
    };

    static Ptr<MVRace> RaceOn(const std::string& track, int laps = 1, bool reversed = false,
                              const std::string& special = "");

    // They wait for the first touch. A car needs the rest of the game; without a race it is a test drive.
    Trial(Ptr<MVRace> race, Ptr<Car> car);
    Trial(Ptr<MVRace> race, const Stats& stats);
    ~Trial();
    Trial(const Trial&) = delete;

    static DizivUzerController& Race();
    // The time at the finish; none when the car did not come there within so many seconds.
    std::optional<float> Drive(Thumb::Habit habit, double frameTime = 0.02, double limit = 300);
};
