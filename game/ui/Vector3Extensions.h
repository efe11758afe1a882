#pragma once
#include "engine/core/math/Math.h"
#include <cmath>

namespace Vector3Extensions {

// Also when it is infinite.
inline bool IsNAN(const Vec3& v) { return !std::isfinite(v.x) || !std::isfinite(v.y) || !std::isfinite(v.z); }
// Shorter than 0.1.
inline bool IsZero(const Vec3& v) { return glm::dot(v, v) < 0.01f; }

}
