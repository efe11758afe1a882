#pragma once
#include "engine/physics/Contacts.h"
#include "engine/physics/Physics.h"
#include <memory>
#include <vector>

class btCollisionObject;
class btDiscreteDynamicsWorld;
class Joint;
class WheelCollider;

// All that takes part in physics. For the components of this room.
class PhysicsWorld {
public:
    static PhysicsWorld& Get();

    void Add(Collider& collider);
    void Add(RigidBody& body);
    void Add(WheelCollider& wheel);
    void Add(Joint& joint);
    void Remove(Collider& collider);
    void Remove(RigidBody& body);
    void Remove(WheelCollider& wheel);
    void Remove(Joint& joint);

    void Step(float seconds);
    std::optional<RayHit> Cast(const Physics::Ray& ray, bool hitsLooseBodies = true);

    // Who belongs to which body, after changes of the scene.
    void AssignBodies();
    btDiscreteDynamicsWorld& ForBullet();
    // Bodies that touch this must look where they lie.
    void WakeNeighbours(const btCollisionObject& object);
    // Part of a body, or scenery.
    static Collider* ColliderOf(const btCollisionObject& object, int part);

    // Bullet's user index of objects that are bodies; the others are scenery or triggers.
    static constexpr int BodyIndex = 1;
    // What may touch what; a bit each.
    enum Group { Scenery = 1, Loose = 2, Moved = 4, Trigger = 8, Thrown = 16 };

private:
    struct Bullet;
    struct RayFinder;

    void Follow();
    void ForgetEmptyWorld();

    std::unique_ptr<Bullet> bullet;
    std::vector<Collider*> colliders;
    std::vector<RigidBody*> bodies;
    std::vector<WheelCollider*> wheels;
    std::vector<Joint*> joints;
    Contacts contacts;
    bool areBodiesStale = false;
    uint32_t parentChanges = 0, lastOrder = 0;
};
