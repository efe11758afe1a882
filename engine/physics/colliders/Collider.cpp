#include "engine/physics/colliders/Collider.h"
#include "engine/core/Log.h"
#include "engine/physics/BulletMath.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/colliders/ColliderShape.h"
#include <btBulletDynamicsCommon.h>

REGISTER_COMPONENT(Collider);

Collider::Collider() = default;
Collider::~Collider() = default;

RigidBody* Collider::Body() const {
    PhysicsWorld::Get().AssignBodies();
    return body;
}

void Collider::OnEnabled() { PhysicsWorld::Get().Add(*this); }
void Collider::OnDisabled() { PhysicsWorld::Get().Remove(*this); }

Pose Collider::ShapePose() const { return place.pose * Pose{shape->Center(), NoRotation}; }

void Collider::Follow() {
    if (!object->IsActiveInScene()) { // destroyed in this frame
        if (scenery || body) Detach();
        return;
    }
    const Mat4& now = object->transform.Matrix();
    if (now == matrix && !isStale) {
        if (isMoving) scenery->forceActivationState(ISLAND_SLEEPING);
        isMoving = false;
        return;
    }
    bool isPart = body && !isTrigger;
    Placement next = isPart ? Placement(body->place.pose, now) : Placement(now);
    if (!IsFinite(next.pose) || !IsFinite(next.scale)) {
        if (now != matrix) Log::Warning(object->name + ": a place that is no finite number was refused");
        matrix = now;
        if (!shape) shape = MakeShape(Vec3(1));
        return;
    }
    matrix = now;
    if (isPart && !isStale && next.IsNear(place)) return;
    if (isStale || !next.HasSizeOf(place)) {
        Leave();
        shape = MakeShape(next.scale);
        isStale = false;
    }
    place = next;
    if (isPart)
        body->isShapeStale = true;
    else
        PlaceScenery();
}

void Collider::PlaceScenery() {
    btDiscreteDynamicsWorld& world = PhysicsWorld::Get().ForBullet();
    btTransform at = ToBullet(ShapePose());
    if (scenery) {
        // What moves pushes bodies that are asleep, for as long as it moves.
        isMoving = true;
        scenery->setWorldTransform(at);
        scenery->forceActivationState(ACTIVE_TAG);
        return;
    }
    scenery = std::make_unique<btCollisionObject>();
    scenery->setCollisionShape(&shape->ForBullet());
    scenery->setWorldTransform(at);
    scenery->setUserPointer(this);
    scenery->setFriction(friction);
    int flags = btCollisionObject::CF_KINEMATIC_OBJECT | btCollisionObject::CF_CUSTOM_MATERIAL_CALLBACK;
    scenery->setCollisionFlags(isTrigger ? flags | btCollisionObject::CF_NO_CONTACT_RESPONSE : flags);
    if (isTrigger)
        world.addCollisionObject(scenery.get(), PhysicsWorld::Trigger,
                                 PhysicsWorld::Loose | PhysicsWorld::Moved);
    else
        world.addCollisionObject(scenery.get(), PhysicsWorld::Scenery,
                                 PhysicsWorld::Loose | PhysicsWorld::Thrown);
    scenery->forceActivationState(ISLAND_SLEEPING);
    if (body) scenery->setIgnoreCollisionCheck(body->bullet.get(), true);
}

void Collider::Detach() {
    Leave();
    if (body && !isTrigger) {
        std::erase(body->parts, this);
        body->isShapeStale = true;
    }
    body = nullptr;
    isStale = true;
}

void Collider::Leave() {
    if (body && !isTrigger) body->Leave();
    isMoving = false;
    if (!scenery) return;
    PhysicsWorld& world = PhysicsWorld::Get();
    world.WakeNeighbours(*scenery);
    world.ForBullet().removeCollisionObject(scenery.get());
    scenery.reset();
}
