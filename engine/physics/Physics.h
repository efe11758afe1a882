#pragma once
#include "engine/core/math/Math.h"
#include <optional>

class Collider;
class RigidBody;

struct RayHit {
    Vec3 point, normal;
    float distance;
    Collider* collider;
};

// Bodies, their colliders and what holds them together. Units: world units, kilograms, newtons, seconds.
namespace Physics {

inline const Vec3 Gravity{0, -9.81f, 0};

struct Ray {
    Vec3 from, direction;
    float length;
    int layers = -1;                  // a bit for each that may be hit
    const RigidBody* asker = nullptr; // its own colliders are not hit
};
// The nearest hit; rays pass through triggers. Everything lies where the last step left it.
std::optional<RayHit> Cast(const Ray& ray);

// For the frame loop: moves everything by one step and tells who touched whom.
void Step();

}
