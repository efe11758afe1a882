#pragma once
#include <glm/gtc/quaternion.hpp>
#include <glm/mat3x3.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>

// Space is left-handed: Y up, Z forward, X right. Angles are degrees. Euler angles are applied as
// yaw (outermost), pitch, roll, and are held as (pitch, yaw, roll).
using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using Mat3 = glm::mat3;
using Mat4 = glm::mat4;
using Quat = glm::quat;

constexpr float Pi = 3.14159265f;
constexpr float Degrees = 180 / Pi;
constexpr float Radians = Pi / 180;

inline const Vec3 Forward{0, 0, 1};
inline const Vec3 Up{0, 1, 0};
inline const Vec3 Right{1, 0, 0};
inline const Quat NoRotation{1, 0, 0, 0};

float Clamp01(float value);
template <class T> T LerpUnclamped(const T& from, const T& to, float share) {
    return from + (to - from) * share;
}
template <class T> T Lerp(const T& from, const T& to, float share) {
    return LerpUnclamped(from, to, Clamp01(share));
}
// A smooth way from the second point to the third; the first and the last say where it comes from and goes
// to.
template <class T> T Smooth(const T& before, const T& from, const T& to, const T& after, float share) {
    float t = share, t2 = t * t, t3 = t2 * t;
    return 0.5f * (2.0f * from + (to - before) * t + (2.0f * before - 5.0f * from + 4.0f * to - after) * t2 +
                   (3.0f * from - before - 3.0f * to + after) * t3);
}
float InverseLerp(float from, float to, float value);
bool NearlyEqual(float a, float b);

// The shortest way from one angle to another, -180 to 180.
float DeltaAngle(float from, float to);
float LerpAngle(float from, float to, float share);

// Zero stays zero.
Vec3 Normalized(const Vec3& v);
float AngleBetween(const Vec3& a, const Vec3& b);
// Positive when the turn from a to b about the axis is clockwise, seen along the axis from its tip.
float SignedAngle(const Vec3& a, const Vec3& b, const Vec3& axis);

Quat Euler(const Vec3& degrees);
// 0 to 360 each; a pitch beyond 90 comes back smaller, with the yaw turned by 180.
Vec3 ToEuler(const Quat& rotation);
Quat AngleAxis(float degrees, const Vec3& axis);
Quat LookRotation(const Vec3& forward, const Vec3& up = Up);
Quat FromToRotation(const Vec3& from, const Vec3& to);
Quat Slerp(const Quat& from, const Quat& to, float share);
float AngleBetween(const Quat& a, const Quat& b);
Quat RotateTowards(const Quat& from, const Quat& to, float mostDegrees);

bool IsFinite(float value);
bool IsFinite(const Vec3& v);
bool IsFinite(const Quat& q);

// A place without a size.
struct Pose {
    Vec3 position{0, 0, 0};
    Quat rotation = NoRotation;

    Vec3 PointToWorld(const Vec3& point) const { return position + rotation * point; }
    Vec3 PointToLocal(const Vec3& point) const { return glm::conjugate(rotation) * (point - position); }
    // One that is given relative to this.
    Pose operator*(const Pose& inner) const {
        return {PointToWorld(inner.position), rotation * inner.rotation};
    }
    Pose Inverse() const { return {glm::conjugate(rotation) * -position, glm::conjugate(rotation)}; }
};
bool IsFinite(const Pose& pose);

// Lower left corner and size.
struct Rect {
    Vec2 min{0, 0};
    Vec2 size{0, 0};

    Vec2 Max() const { return min + size; }
    Vec2 Center() const { return min + size * 0.5f; }
    bool Contains(const Vec2& point) const;
    friend bool operator==(const Rect&, const Rect&) = default;
};
// The part that both share, of size 0 when there is none; the smallest one around both.
Rect Intersection(const Rect& a, const Rect& b);
Rect Around(const Rect& a, const Rect& b);

struct Bounds {
    Vec3 center{0, 0, 0};
    Vec3 extents{0, 0, 0};

    Vec3 Min() const { return center - extents; }
    Vec3 Max() const { return center + extents; }
    Vec3 Size() const { return extents * 2.0f; }
    void Include(const Bounds& other);
    // The box around this one after the transformation.
    Bounds Transformed(const Mat4& matrix) const;
};
Bounds BoundsOf(const Vec3& min, const Vec3& max);
