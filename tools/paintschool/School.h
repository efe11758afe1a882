#pragma once
#include "services/street/PaintNetwork.h"
#include <functional>

class Lessons;

namespace School {

using Progress = std::function<void(int percent)>;

// Comes to the same result for the same seed, on however many cores.
PaintNetwork Teach(const Lessons& lessons, int64_t seed, const Progress& progress);

}
