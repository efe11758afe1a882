#pragma once
#include "engine/core/math/Math.h"
#include "tools/racer/Thumb.h"
#include <vector>

// Ways to drive.
namespace Habits {
struct Timing {
    float lift = 28;  // units before a bend begins, at 30 units a second
    float press = 16; // and before it ends
};

// Never lifts.
Thumb::Habit Stubborn();
// Lifts once for each sharp bend.
Thumb::Habit Skilled(const Timing& timing = {});
// Lifts from and to these shares of each lap.
Thumb::Habit Listed(std::vector<Vec2> lifts);
// Presses and lifts by chance, each for up to so many seconds.
Thumb::Habit Erratic(int seed, float longest);
}
