#pragma once
#include "engine/core/Fields.h"
#include "engine/core/Ptr.h"
#include "tools/racer/Thumb.h"
#include <optional>

class DizivUzerController;
struct MVRace;

// The race scene by itself, without menus or backend, on virtual time.
class Trial {
public:
    // Of the car, as the physics take them.
    struct Stats {
        float topSpeed = 50, acceleration = 50, handling = 50;

        FIELDS(topSpeed, acceleration, handling)
    };

    static Ptr<MVRace> RaceOn(const std::string& track, int laps = 1, bool reversed = false);

    // Waits for the first touch.
    Trial(Ptr<MVRace> race, const Stats& stats);
    ~Trial();
    Trial(const Trial&) = delete;

    static DizivUzerController& Race();
    // The time at the finish; none when the car did not come there within so many seconds.
    std::optional<float> Drive(Thumb::Habit habit, double frameTime = 0.02, double limit = 300);
};
