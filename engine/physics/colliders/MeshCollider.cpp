/*
 * Gathers the triangles of one or more meshes into a single scaled shape: the triangles themselves
 * for scenery, otherwise a convex hull of their points.
 */
#include "engine/physics/colliders/MeshCollider.h"
#include "engine/physics/colliders/ColliderShape.h"
#include "engine/render/MeshRenderer.h"

REGISTER_COMPONENT(MeshCollider, Collider);

void MeshCollider::SetMeshes(std::vector<AssetPtr<Mesh>> newMeshes) {
    meshes = std::move(newMeshes);
    SizeChanged();
}

std::unique_ptr<ColliderShape> MeshCollider::MakeShape(const Vec3& scale) const {
    std::vector<AssetPtr<Mesh>> all = meshes;
    // The renderer's mesh serves only while none was set. Empty pointers from either source are
    // dropped next, as the loop below follows each one.
    if (auto* renderer = Get<MeshRenderer>(); renderer && all.empty()) all.push_back(renderer->SharedMesh());
    std::erase_if(all, [](auto& mesh) { return !mesh; });
    std::vector<Vec3> points;
    std::vector<int> corners;
    for (auto& mesh : all) mesh->AddTriangles(points, corners);
    for (Vec3& point : points) point *= scale;
    points.shrink_to_fit(); // they stay
    corners.shrink_to_fit();
    if (isConvex || IsTrigger() || Body() || corners.empty()) return std::make_unique<ConvexShape>(points);
    return std::make_unique<TriangleShape>(std::move(points), std::move(corners));
}
