#include "engine/physics/colliders/MeshCollider.h"
#include "engine/physics/colliders/ColliderShape.h"
#include "engine/render/MeshRenderer.h"

REGISTER_COMPONENT(MeshCollider, Collider);

AssetPtr<Mesh> MeshCollider::GetMesh() const {
    auto* renderer = Get<MeshRenderer>();
    return mesh || !renderer ? mesh : renderer->SharedMesh();
}

void MeshCollider::SetMesh(AssetPtr<Mesh> newMesh) {
    mesh = std::move(newMesh);
    SizeChanged();
}

std::unique_ptr<ColliderShape> MeshCollider::MakeShape(const Vec3& scale) const {
    std::vector<Vec3> points;
    std::vector<int> corners;
    if (AssetPtr<Mesh> shown = GetMesh()) {
        for (const Vertex& vertex : shown->vertices) points.push_back(vertex.position * scale);
        corners.assign(shown->indices.begin(), shown->indices.end());
    }
    if (isConvex || IsTrigger() || Body() || corners.empty()) return std::make_unique<ConvexShape>(points);
    return std::make_unique<TriangleShape>(std::move(points), std::move(corners));
}
