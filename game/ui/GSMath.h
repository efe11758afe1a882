#pragma once
#include "engine/core/math/Math.h"
#include <glm/geometric.hpp>

namespace GSMath {

// Degrees; negative when the second one lies clockwise of the first.
inline float FullAngle(Vec2 a, Vec2 b) { return SignedAngle(Vec3(a, 0), Vec3(b, 0), Forward); }
// On the ground, seen from above.
inline float FullAngleV3(const Vec3& a, const Vec3& b) { return FullAngle({a.x, a.z}, {b.x, b.z}); }

inline Vec3 PerpendicularToLine(const Vec3& start, const Vec3& direction, const Vec3& point) {
    return glm::cross(direction, point - start);
}
// The direction has the length 1.
inline float DistanceToLine(const Vec3& start, const Vec3& direction, const Vec3& point) {
    return glm::length(PerpendicularToLine(start, direction, point));
}

}
