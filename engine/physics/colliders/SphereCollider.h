#pragma once
#include "engine/physics/colliders/Collider.h"

class SphereCollider : public Collider {
protected:
    // Stays round on a stretched object, as wide as its longest side.
    std::unique_ptr<ColliderShape> MakeShape(const Vec3& scale) const override;

private:
    Vec3 center{0, 0, 0};
    float radius = 0.5f;

    SCENE_FIELDS(center, radius)
};
