#pragma once
#include "engine/core/math/Math.h"

class Object;

// Place, turn and size of an object, relative to its parent ("local") or in the world.
class Transform {
public:
    explicit Transform(Object& object) : object(object) {}

    const Vec3& LocalPosition() const { return localPosition; }
    const Quat& LocalRotation() const { return localRotation; }
    const Vec3& LocalScale() const { return localScale; }
    Vec3 LocalEuler() const { return ToEuler(localRotation); }
    void SetLocalPosition(const Vec3& position);
    void SetLocalRotation(const Quat& rotation);
    void SetLocalScale(const Vec3& scale);
    void SetLocalScale(float scale) { SetLocalScale(Vec3(scale)); }
    void SetLocalEuler(const Vec3& degrees) { SetLocalRotation(Euler(degrees)); }
    // At the parent's origin, not turned; the size stays.
    void Reset();

    Vec3 Position() const { return Vec3(Matrix()[3]); }
    // Under mirrored and stretched parents: the way the object really points.
    Quat Rotation() const;
    Vec3 EulerAngles() const { return ToEuler(Rotation()); }
    // Lengths of the own axes in the world.
    Vec3 Scale() const;
    void SetPosition(const Vec3& position);
    void SetRotation(const Quat& rotation);
    void SetEuler(const Vec3& degrees) { SetRotation(Euler(degrees)); }

    Vec3 Forward() const { return Rotation() * ::Forward; }
    Vec3 Up() const { return Rotation() * ::Up; }
    Vec3 Right() const { return Rotation() * ::Right; }
    void LookAt(const Vec3& point, const Vec3& up = ::Up);
    // About an axis in the object's own space.
    void Turn(const Vec3& axis, float degrees);
    void TurnInWorld(const Vec3& axis, float degrees);

    // From the object's own space to the world.
    const Mat4& Matrix() const;
    Vec3 PointToWorld(const Vec3& point) const { return Vec3(Matrix() * Vec4(point, 1)); }
    Vec3 PointToLocal(const Vec3& point) const;
    // Directions follow the rotation only, not the size.
    Vec3 DirectionToWorld(const Vec3& direction) const { return Rotation() * direction; }
    Vec3 DirectionToLocal(const Vec3& direction) const { return glm::inverse(Rotation()) * direction; }

    // Takes the place of another parent's child without moving in the world; shear is dropped.
    void KeepWorldPlace(const Mat4& world, const Quat& rotation);
    // The parents have moved.
    void Invalidate();

private:
    friend class Object;
    friend class RectTransform;
    friend class StepBlend;

    void Place(const Vec3& position, const Quat& rotation);

    Object& object;
    Vec3 localPosition{0, 0, 0};
    Quat localRotation = NoRotation;
    Vec3 localScale{1, 1, 1};
    mutable Mat4 matrix{1};
    mutable bool isStale = true; // implies that all children are stale too
};
