#pragma once
#include "engine/core/math/Math.h"
#include <span>

class Collider;
class Object;
class RigidBody;

// What a callback learns about the other side of a collision. Valid during the callback only.
struct Collision {
    struct Contact {
        Vec3 point, normal; // the normal points away from the other
    };

    Collider* collider;
    Object* object;        // the collider's
    RigidBody* body;       // none for scenery
    Vec3 relativeVelocity; // of the other, just before they met
    std::span<const Contact> contacts;
};
