#include "engine/physics/PhysicsWorld.h"
#include "engine/core/time/Clock.h"
#include "engine/physics/BulletMath.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/colliders/ColliderShape.h"
#include "engine/physics/joints/Joint.h"
#include "engine/physics/wheels/WheelCollider.h"
#include "engine/physics/wheels/WheelStep.h"
#include <algorithm>
#include <btBulletDynamicsCommon.h>

// So far into a wall that the nearest way out is still the way back.
static constexpr float LongestMove = 0.45f;
static constexpr int MostParts = 6;

namespace {

class World : public btDiscreteDynamicsWorld {
public:
    using btDiscreteDynamicsWorld::btDiscreteDynamicsWorld;

    // In several parts, without forces: they have changed the velocities already.
    void Run(float seconds, int parts) {
        saveKinematicState(seconds);
        for (int part = 0; part < parts; ++part) internalSingleStepSimulation(seconds / float(parts));
    }
};

}

struct PhysicsWorld::Bullet {
    Bullet() {
        world.setForceUpdateAllAabbs(false);
        // Boxes lie on triangles with whole faces, not with single points.
        configuration.setConvexConvexMultipointIterations();
        TriangleShape::SmoothSeams();
    }

    btDefaultCollisionConfiguration configuration{Pools()};
    btCollisionDispatcher dispatcher{&configuration};
    btDbvtBroadphase broadphase;
    btSequentialImpulseConstraintSolver solver;
    World world{&dispatcher, &broadphase, &solver, &configuration};

private:
    static btDefaultCollisionConstructionInfo Pools() {
        btDefaultCollisionConstructionInfo info;
        info.m_defaultMaxPersistentManifoldPoolSize = info.m_defaultMaxCollisionAlgorithmPoolSize = 512;
        return info;
    }
};

PhysicsWorld& PhysicsWorld::Get() {
    static PhysicsWorld& world = *new PhysicsWorld; // outlives all statics that hold objects
    return world;
}

btDiscreteDynamicsWorld& PhysicsWorld::ForBullet() {
    if (!bullet) bullet = std::make_unique<Bullet>();
    return bullet->world;
}

void PhysicsWorld::Add(Collider& collider) {
    collider.order = ++lastOrder;
    for (Collider* other : colliders)
        if (other->object == collider.object && other->isTrigger == collider.isTrigger)
            collider.order = other->order;
    collider.isStale = true;
    colliders.push_back(&collider);
    areBodiesStale = true;
}

void PhysicsWorld::Remove(Collider& collider) {
    contacts.Forget(collider);
    collider.Detach();
    std::erase(colliders, &collider);
    ForgetEmptyWorld();
}

void PhysicsWorld::Add(RigidBody& body) {
    bodies.push_back(&body);
    areBodiesStale = true;
}

void PhysicsWorld::Remove(RigidBody& body) {
    for (Joint* joint : joints) joint->LeaveBody(body);
    for (Collider* collider : colliders)
        if (collider->body == &body) collider->Detach();
    for (WheelCollider* wheel : wheels)
        if (wheel->body == &body) wheel->body = nullptr;
    body.Leave();
    body.wheels.clear();
    std::erase(bodies, &body);
    areBodiesStale = true;
    ForgetEmptyWorld();
}

void PhysicsWorld::Add(WheelCollider& wheel) {
    wheels.push_back(&wheel);
    areBodiesStale = true;
}

void PhysicsWorld::Remove(WheelCollider& wheel) {
    if (wheel.body) std::erase(wheel.body->wheels, &wheel);
    wheel.body = nullptr;
    std::erase(wheels, &wheel);
}

void PhysicsWorld::Add(Joint& joint) { joints.push_back(&joint); }

void PhysicsWorld::Remove(Joint& joint) {
    joint.Leave();
    std::erase(joints, &joint);
}

void PhysicsWorld::ForgetEmptyWorld() {
    if (!colliders.empty() || !bodies.empty()) return;
    // The next scene then runs the same whatever was there before.
    bullet.reset();
    lastOrder = 0;
}

static RigidBody* NearestBody(const Object& object) {
    for (const Object* above = &object; above; above = above->Parent())
        if (RigidBody* body = above->Get<RigidBody>(); body && body->IsActiveAndEnabled()) return body;
    return nullptr;
}

void PhysicsWorld::AssignBodies() {
    if (!areBodiesStale && parentChanges == Object::ParentChanges()) return;
    areBodiesStale = false;
    parentChanges = Object::ParentChanges();
    for (Collider* collider : colliders) {
        if (!collider->object->IsActiveInScene()) continue; // destroyed in this frame
        RigidBody* body = NearestBody(*collider->object);
        if (body == collider->body) continue;
        collider->Detach();
        collider->body = body;
        if (body && !collider->isTrigger) body->parts.push_back(collider);
    }
    for (WheelCollider* wheel : wheels) {
        RigidBody* body = NearestBody(*wheel->object);
        if (body == wheel->body) continue;
        if (wheel->body) std::erase(wheel->body->wheels, wheel);
        wheel->body = body;
        if (!body) continue;
        body->wheels.push_back(wheel);
        body->isShapeStale = true; // it never sleeps from now on
    }
}

void PhysicsWorld::Follow() {
    AssignBodies();
    for (RigidBody* body : bodies) body->Follow();
    for (Collider* collider : colliders) collider->Follow();
    for (RigidBody* body : bodies) body->Enter();
    for (size_t i = 0; i < joints.size(); ++i) joints[i]->Follow();
}

void PhysicsWorld::Step(float seconds) {
    if (colliders.empty() && bodies.empty()) return;
    Follow();
    if (!bullet) return;
    float fastest = 0;
    for (RigidBody* body : bodies) {
        body->BeginStep(seconds);
        fastest = std::max(fastest, body->Speed());
    }
    for (RigidBody* body : bodies)
        if (!body->wheels.empty() && body->isInWorld && !body->isKinematic) WheelStep(*body).Run(seconds);
    for (RigidBody* body : bodies) body->TakeForces(seconds);
    bullet->world.Run(seconds, std::clamp(int(std::ceil(fastest * seconds / LongestMove)), 1, MostParts));
    for (RigidBody* body : bodies) body->WriteBack(seconds);
    contacts.Update(bullet->dispatcher);
    contacts.Tell();
}

void PhysicsWorld::WakeNeighbours(const btCollisionObject& object) {
    btDispatcher& dispatcher = *ForBullet().getDispatcher();
    for (int i = 0; i < dispatcher.getNumManifolds(); ++i) {
        const btPersistentManifold& manifold = *dispatcher.getManifoldByIndexInternal(i);
        if (manifold.getBody0() == &object) manifold.getBody1()->activate();
        if (manifold.getBody1() == &object) manifold.getBody0()->activate();
    }
}

Collider* PhysicsWorld::ColliderOf(const btCollisionObject& object, int part) {
    if (object.getUserIndex() != BodyIndex) return static_cast<Collider*>(object.getUserPointer());
    auto& parts = static_cast<RigidBody*>(object.getUserPointer())->parts;
    return parts[part >= 0 && part < int(parts.size()) ? size_t(part) : 0];
}

// The nearest collider on a ray.
struct PhysicsWorld::RayFinder : btBroadphaseRayCallback {
    bool process(const btBroadphaseProxy* proxy) override {
        if (!(proxy->m_collisionFilterGroup & groups)) return true;
        auto& object = *static_cast<btCollisionObject*>(proxy->m_clientObject);
        if (object.getUserIndex() != BodyIndex) {
            Collider& collider = *ColliderOf(object, 0);
            Consider(collider, collider.ShapePose());
        } else if (auto* body = static_cast<RigidBody*>(object.getUserPointer()); body != ray.asker) {
            for (Collider* part : body->parts) Consider(*part, body->place.pose * part->ShapePose());
        }
        return true;
    }
    void Consider(Collider& collider, const Pose& place) {
        if (!(ray.layers >> collider.object->layer & 1)) return;
        float reach = nearest ? nearest->distance : ray.length;
        Vec3 ownDirection = glm::conjugate(place.rotation) * direction;
        auto hit = collider.shape->Cast(place.PointToLocal(ray.from), ownDirection, reach);
        if (!hit) return;
        nearest = {ray.from + direction * hit->distance, place.rotation * hit->normal, hit->distance,
                   &collider};
    }

    const Physics::Ray& ray;
    Vec3 direction;
    int groups;
    std::optional<RayHit> nearest;

    RayFinder(const Physics::Ray& ray, const Vec3& direction, int groups)
        : ray(ray), direction(direction), groups(groups) {}
};

std::optional<RayHit> PhysicsWorld::Cast(const Physics::Ray& ray, bool hitsLooseBodies) {
    if (areBodiesStale) Follow();
    Vec3 direction = Normalized(ray.direction);
    if (!bullet || !IsFinite(ray.from) || !IsFinite(direction) || !(ray.length > 0)) return {};
    int groups = Scenery | Moved | (hitsLooseBodies ? Loose | Thrown : 0);
    RayFinder finder(ray, direction, groups);
    for (int i = 0; i < 3; ++i) {
        finder.m_rayDirectionInverse[i] = direction[i] == 0 ? btScalar(BT_LARGE_FLOAT) : 1 / direction[i];
        finder.m_signs[i] = finder.m_rayDirectionInverse[i] < 0;
    }
    finder.m_lambda_max = ray.length;
    bullet->broadphase.rayTest(ToBullet(ray.from), ToBullet(ray.from + direction * ray.length), finder);
    return finder.nearest;
}

std::optional<RayHit> Physics::Cast(const Ray& ray) { return PhysicsWorld::Get().Cast(ray); }
void Physics::Step() { PhysicsWorld::Get().Step(Clock::FrameTime()); }
