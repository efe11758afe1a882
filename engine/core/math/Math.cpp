#include "engine/core/math/Math.h"
#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

float Clamp01(float value) { return std::clamp(value, 0.0f, 1.0f); }

float InverseLerp(float from, float to, float value) {
    return from == to ? 0 : Clamp01((value - from) / (to - from));
}

bool NearlyEqual(float a, float b) {
    return std::abs(b - a) < std::max(1e-6f * std::max(std::abs(a), std::abs(b)), 1e-44f * 8);
}

static float Repeat(float value, float length) { return value - std::floor(value / length) * length; }

float DeltaAngle(float from, float to) {
    float delta = Repeat(to - from, 360);
    return delta > 180 ? delta - 360 : delta;
}

float LerpAngle(float from, float to, float share) { return from + DeltaAngle(from, to) * Clamp01(share); }

Vec3 Normalized(const Vec3& v) {
    float length = glm::length(v);
    return length > 1e-20f ? v / length : Vec3(0);
}

float AngleBetween(const Vec3& a, const Vec3& b) {
    return std::acos(std::clamp(glm::dot(Normalized(a), Normalized(b)), -1.0f, 1.0f)) * Degrees;
}

float SignedAngle(const Vec3& a, const Vec3& b, const Vec3& axis) {
    return glm::dot(axis, glm::cross(a, b)) < 0 ? -AngleBetween(a, b) : AngleBetween(a, b);
}

Quat AngleAxis(float degrees, const Vec3& axis) {
    return glm::angleAxis(degrees * Radians, Normalized(axis));
}

Quat Euler(const Vec3& degrees) {
    return glm::angleAxis(degrees.y * Radians, Up) * glm::angleAxis(degrees.x * Radians, Right) *
           glm::angleAxis(degrees.z * Radians, Forward);
}

Vec3 ToEuler(const Quat& rotation) {
    Mat3 m = glm::mat3_cast(rotation);
    float sinePitch = std::clamp(-m[2][1], -1.0f, 1.0f);
    Vec3 angles;
    if (std::abs(sinePitch) > 0.999999f)
        angles = Vec3(std::copysign(90.0f, sinePitch), std::atan2(-m[0][2], m[0][0]) * Degrees, 0);
    else
        angles =
            Vec3(std::asin(sinePitch), std::atan2(m[2][0], m[2][2]), std::atan2(m[0][1], m[1][1])) * Degrees;
    for (int i = 0; i < 3; ++i) {
        angles[i] = Repeat(angles[i], 360);
        if (angles[i] >= 360) angles[i] = 0;
    }
    return angles;
}

Quat LookRotation(const Vec3& forward, const Vec3& up) {
    Vec3 z = Normalized(forward);
    if (z == Vec3(0)) return NoRotation;
    Vec3 x = glm::cross(up, z);
    if (glm::dot(x, x) < 1e-12f) x = glm::cross(std::abs(z.y) > 0.9f ? Forward * -z.y : Up, z);
    x = Normalized(x);
    return glm::normalize(glm::quat_cast(Mat3(x, glm::cross(z, x), z)));
}

Quat FromToRotation(const Vec3& from, const Vec3& to) {
    Vec3 a = Normalized(from), b = Normalized(to);
    if (a == Vec3(0) || b == Vec3(0)) return NoRotation;
    if (glm::dot(a, b) < -0.99999f)
        return AngleAxis(180, std::abs(a.x) < 0.9f ? glm::cross(a, Right) : glm::cross(a, Up));
    Vec3 axis = glm::cross(a, b);
    return glm::normalize(Quat(1 + glm::dot(a, b), axis.x, axis.y, axis.z));
}

Quat Slerp(const Quat& from, const Quat& to, float share) { return glm::slerp(from, to, Clamp01(share)); }

float AngleBetween(const Quat& a, const Quat& b) {
    return 2 * std::acos(std::min(std::abs(glm::dot(a, b)), 1.0f)) * Degrees;
}

Quat RotateTowards(const Quat& from, const Quat& to, float mostDegrees) {
    float angle = AngleBetween(from, to);
    return angle <= mostDegrees || angle < 1e-4f ? to : Slerp(from, to, mostDegrees / angle);
}

bool IsFinite(float value) { return std::isfinite(value); }
bool IsFinite(const Vec3& v) { return std::isfinite(v.x) && std::isfinite(v.y) && std::isfinite(v.z); }
bool IsFinite(const Quat& q) { return std::isfinite(q.x + q.y + q.z + q.w); }
bool IsFinite(const Pose& pose) { return IsFinite(pose.position) && IsFinite(pose.rotation); }

bool Rect::Contains(const Vec2& point) const {
    return point.x >= min.x && point.y >= min.y && point.x < min.x + size.x && point.y < min.y + size.y;
}

Rect Intersection(const Rect& a, const Rect& b) {
    Vec2 min = glm::max(a.min, b.min);
    return {min, glm::max(glm::min(a.Max(), b.Max()) - min, Vec2(0))};
}

Rect Around(const Rect& a, const Rect& b) {
    Vec2 min = glm::min(a.min, b.min);
    return {min, glm::max(a.Max(), b.Max()) - min};
}

Bounds BoundsOf(const Vec3& min, const Vec3& max) { return {(min + max) * 0.5f, (max - min) * 0.5f}; }

void Bounds::Include(const Bounds& other) {
    *this = BoundsOf(glm::min(Min(), other.Min()), glm::max(Max(), other.Max()));
}

Bounds Bounds::Transformed(const Mat4& matrix) const {
    Vec3 reach = glm::abs(Vec3(matrix[0])) * extents.x + glm::abs(Vec3(matrix[1])) * extents.y +
                 glm::abs(Vec3(matrix[2])) * extents.z;
    return {Vec3(matrix * Vec4(center, 1)), reach};
}
