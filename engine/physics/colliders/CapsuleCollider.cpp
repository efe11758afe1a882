#include "engine/physics/colliders/CapsuleCollider.h"
#include "engine/physics/colliders/ColliderShape.h"
#include <glm/common.hpp>

REGISTER_COMPONENT(CapsuleCollider, Collider);

std::unique_ptr<ColliderShape> CapsuleCollider::MakeShape(const Vec3& scale) const {
    int along = int(axis);
    Vec3 sizes = glm::abs(scale);
    float width = std::max(sizes[(along + 1) % 3], sizes[(along + 2) % 3]) * radius;
    float halfLength = std::max(height * sizes[along] / 2 - width, 0.0f);
    return std::make_unique<RoundShape>(center * scale, width, along, halfLength);
}
