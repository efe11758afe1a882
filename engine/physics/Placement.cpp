#include "engine/physics/Placement.h"
#include <glm/common.hpp>
#include <glm/geometric.hpp>

Placement::Placement(const Mat4& matrix)
    : pose{Vec3(matrix[3]), LookRotation(Vec3(matrix[2]), Vec3(matrix[1]))} {
    Mat3 axes = glm::mat3_cast(pose.rotation);
    for (int i = 0; i < 3; ++i) scale[i] = glm::dot(axes[i], Vec3(matrix[i]));
}

static Mat4 SeenFrom(const Pose& from, const Mat4& matrix) {
    Mat3 turned = glm::mat3_cast(glm::conjugate(from.rotation)) * Mat3(matrix);
    Mat4 seen(turned);
    seen[3] = Vec4(from.PointToLocal(Vec3(matrix[3])), 1);
    return seen;
}

Placement::Placement(const Pose& from, const Mat4& matrix) : Placement(SeenFrom(from, matrix)) {}

bool Placement::HasSizeOf(const Placement& other) const {
    Vec3 change = glm::abs(scale - other.scale), least = glm::abs(other.scale) * 1e-3f;
    return change.x <= least.x && change.y <= least.y && change.z <= least.z;
}

bool Placement::IsNear(const Placement& other) const {
    return HasSizeOf(other) && glm::distance(pose.position, other.pose.position) < 2e-3f &&
           std::abs(glm::dot(pose.rotation, other.pose.rotation)) > 0.999999f;
}
