#include "engine/physics/BoxCollider.h"
#include "engine/physics/ColliderShape.h"

REGISTER_COMPONENT(BoxCollider, Collider);

void BoxCollider::SetBox(const Vec3& newCenter, const Vec3& newSize) {
    center = newCenter;
    size = newSize;
    SizeChanged();
}

std::unique_ptr<ColliderShape> BoxCollider::MakeShape(const Vec3& scale) const {
    return std::make_unique<ConvexShape>(center * scale, size * scale);
}
