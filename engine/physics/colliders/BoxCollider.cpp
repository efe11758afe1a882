#include "engine/physics/colliders/BoxCollider.h"
#include "engine/physics/colliders/ColliderShape.h"
#include "engine/render/Renderer.h"

REGISTER_COMPONENT(BoxCollider, Collider);

Bounds BoxCollider::GetBox() const {
    if (size) return {center, *size / 2.0f};
    if (auto* renderer = Get<Renderer>()) return renderer->MeshBounds();
    return {center, Vec3(0.5f)};
}

void BoxCollider::SetBox(const Vec3& newCenter, const Vec3& newSize) {
    center = newCenter;
    size = newSize;
    SizeChanged();
}

std::unique_ptr<ColliderShape> BoxCollider::MakeShape(const Vec3& scale) const {
    Bounds box = GetBox();
    return std::make_unique<ConvexShape>(box.center * scale, box.Size() * scale);
}
