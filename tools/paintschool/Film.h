#pragma once
#include "engine/core/math/Math.h"
#include <vector>

class Chance;
class Picture;
class Snapshot;

namespace Film {

// What a camera makes of the light: it chooses exposure and colour balance, and none does so quite alike.
Picture Expose(const Snapshot& snapshot, const std::vector<Vec3>& light, Chance& chance);

}
