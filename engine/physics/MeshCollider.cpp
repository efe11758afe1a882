#include "engine/physics/MeshCollider.h"
#include "engine/physics/ColliderShape.h"

REGISTER_COMPONENT(MeshCollider, Collider);

void MeshCollider::SetTriangles(std::vector<Vec3> newPoints, std::vector<int> newCorners) {
    points = std::move(newPoints);
    corners = std::move(newCorners);
    SizeChanged();
}

std::unique_ptr<ColliderShape> MeshCollider::MakeShape(const Vec3& scale) const {
    std::vector<Vec3> sized = points;
    for (Vec3& point : sized) point *= scale;
    if (isConvex || IsTrigger() || Body() || corners.size() < 3) return std::make_unique<ConvexShape>(sized);
    return std::make_unique<TriangleShape>(std::move(sized), corners);
}
