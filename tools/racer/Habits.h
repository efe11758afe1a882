#pragma once
#include "tools/racer/Thumb.h"
#include <optional>

// Ways to drive.
namespace Habits {
struct Timing {
    float lift = 28;                // units before a bend begins, at 30 units a second
    float press = 16;               // and before it ends
    float fast = 22, crawling = 14; // units a second: it lifts above the one, and presses below the other
};

// Never lifts.
Thumb::Habit Stubborn();
// Lifts once for each sharp bend; without a timing, as suits the kind of race.
Thumb::Habit Skilled(const std::optional<Timing>& given = {});
// Presses and lifts by chance, each for up to so many seconds.
Thumb::Habit Erratic(int seed, float longest);
}
