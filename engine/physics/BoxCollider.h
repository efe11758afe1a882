#pragma once
#include "engine/physics/Collider.h"

class BoxCollider : public Collider {
public:
    const Vec3& Center() const { return center; }
    const Vec3& Size() const { return size; }
    void SetBox(const Vec3& newCenter, const Vec3& newSize);

protected:
    std::unique_ptr<ColliderShape> MakeShape(const Vec3& scale) const override;

private:
    Vec3 center{0, 0, 0}, size{1, 1, 1};

    SCENE_FIELDS(center, size)
};
