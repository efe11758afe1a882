#pragma once
#include "tools/racer/Thumb.h"

// Ways to drive.
namespace Habits {
// Never lifts.
Thumb::Habit Stubborn();
// Lifts once for each sharp bend.
Thumb::Habit Skilled();
// Likewise with a thumb, which is 0.03 to 0.2 s late.
Thumb::Habit ByHand(int seed);
// Presses and lifts by chance, each for up to so many seconds.
Thumb::Habit Erratic(int seed, float longest);
}
