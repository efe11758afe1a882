#pragma once
#include "engine/core/math/Math.h"
#include <LinearMath/btTransform.h>

// Bullet takes the numbers of our space as they are.
inline btVector3 ToBullet(const Vec3& v) { return {v.x, v.y, v.z}; }
inline btQuaternion ToBullet(const Quat& q) { return {q.x, q.y, q.z, q.w}; }
inline btTransform ToBullet(const Pose& pose) {
    return btTransform(ToBullet(pose.rotation), ToBullet(pose.position));
}

inline Vec3 FromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }
inline Pose FromBullet(const btTransform& transform) {
    btQuaternion q = transform.getRotation();
    return {FromBullet(transform.getOrigin()), Quat(q.w(), q.x(), q.y(), q.z())};
}
