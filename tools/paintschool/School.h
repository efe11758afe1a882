#pragma once
#include "services/street/PaintNetwork.h"

class Lessons;

namespace School {

// Comes to the same result for the same seed, on however many cores.
PaintNetwork Teach(const Lessons& lessons, int64_t seed);

}
