#pragma once
#include "engine/physics/colliders/Collider.h"
#include <optional>

// Without a size it takes the bounds of what its object shows.
class BoxCollider : public Collider {
public:
    Bounds GetBox() const;
    void SetBox(const Vec3& newCenter, const Vec3& newSize);

protected:
    std::unique_ptr<ColliderShape> MakeShape(const Vec3& scale) const override;

private:
    Vec3 center{0, 0, 0};
    std::optional<Vec3> size;

    SCENE_FIELDS(center, size)
};
