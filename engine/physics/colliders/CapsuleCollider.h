#pragma once
#include "engine/physics/colliders/Collider.h"

// Two half balls and the tube between them.
class CapsuleCollider : public Collider {
public:
    enum class Axis { X, Y, Z };

protected:
    std::unique_ptr<ColliderShape> MakeShape(const Vec3& scale) const override;

private:
    Vec3 center{0, 0, 0};
    float radius = 0.5f, height = 2; // of the whole
    Axis axis = Axis::Y;

    SCENE_FIELDS(center, radius, height, axis)
};
ENUM_NAMES(CapsuleCollider::Axis, X, Y, Z)
