#pragma once
#include "engine/physics/Collider.h"

// Any shape made of triangles, for scenery. Bodies and triggers take its convex hull, as others may on
// demand.
class MeshCollider : public Collider {
public:
    // Three corners a triangle.
    void SetTriangles(std::vector<Vec3> newPoints, std::vector<int> newCorners);

protected:
    std::unique_ptr<ColliderShape> MakeShape(const Vec3& scale) const override;

private:
    bool isConvex = false;
    std::vector<Vec3> points;
    std::vector<int> corners;

    SCENE_FIELDS(isConvex, points, corners)
};
