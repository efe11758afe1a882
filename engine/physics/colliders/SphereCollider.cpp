/*
 * Makes a round shape from a center and a radius: a scale of (1, -3, 2) turns radius 0.5 into 1.5.
 */
#include "engine/physics/colliders/SphereCollider.h"
#include "engine/physics/colliders/ColliderShape.h"
#include <algorithm>
#include <glm/common.hpp>

REGISTER_COMPONENT(SphereCollider, Collider);

std::unique_ptr<ColliderShape> SphereCollider::MakeShape(const Vec3& scale) const {
    Vec3 sizes = glm::abs(scale);
    return std::make_unique<RoundShape>(center * scale, radius * std::max({sizes.x, sizes.y, sizes.z}));
}
