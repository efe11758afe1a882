/*
 * Keeps a Bullet constraint matched to two bodies that may come, go or change. Follow makes it
 * once both are in the world and drops it when one is not; the anchors outlive it, so that a later
 * one holds the bodies as they first lay.
 */
#include "engine/physics/joints/Joint.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/physics/RigidBody.h"
#include <btBulletDynamicsCommon.h>

REGISTER_COMPONENT(Joint);

Joint::Joint() = default;
Joint::~Joint() = default;

btRigidBody& Joint::ForBullet(RigidBody& body) { return *body.bullet; }

void Joint::Connect(RigidBody& other) {
    Leave();
    // Follow takes new anchors from how the two bodies lie then.
    hasAnchors = false;
    connectedBody = &other;
}

void Joint::OnEnabled() { PhysicsWorld::Get().Add(*this); }
void Joint::OnDisabled() { PhysicsWorld::Get().Remove(*this); }

static bool IsSame(const Pose& a, const Pose& b) {
    return a.position == b.position && a.rotation == b.rotation;
}

void Joint::Follow() {
    RigidBody *own = Get<RigidBody>(), *other = connectedBody.Get();
    // An identity without a body means that the other one has died; a joint never connected just
    // waits.
    if (!other && connectedBody.GetIdentity() != Entity::Identity()) return Destroy();
    if (!own || !other || !own->isInWorld || !other->isInWorld) return Leave();
    if (!hasAnchors) TakeAnchors(*own, *other);
    // The constraint's places are seen from the frames it was made with, so a changed frame needs
    // a new constraint.
    if (constraint && !(IsSame(own->frame, ownFrame) && IsSame(other->frame, otherFrame))) Leave();
    if (!constraint) {
        other->SetMassShare(ConnectedMassShare());
        ownBody = own;
        otherBody = other;
        ownFrame = own->frame;
        otherFrame = other->frame;
        constraint = Make(*own, *other, ownFrame.Inverse() * ownAnchor, otherFrame.Inverse() * otherAnchor);
        PhysicsWorld::Get().ForBullet().addConstraint(constraint.get(), true);
    }
    // What game code moves takes the other along.
    Vec3 gap = own->place.pose.PointToWorld(ownAnchor.position) -
               other->place.pose.PointToWorld(otherAnchor.position);
    // When game code placed both bodies, neither follows.
    if (own->wasPlaced && !other->wasPlaced) other->Shift(gap);
    if (other->wasPlaced && !own->wasPlaced) own->Shift(-gap);
    BeforeStep(*constraint);
}

void Joint::TakeAnchors(RigidBody& own, RigidBody& other) {
    hasAnchors = true;
    ownAnchor = {anchor * own.place.scale, Axes()};
    otherAnchor = other.place.pose.Inverse() * own.place.pose * ownAnchor;
}

void Joint::Leave() {
    if (!constraint) return;
    // Bullet keeps a plain pointer, so the constraint leaves the world before it is freed.
    PhysicsWorld::Get().ForBullet().removeConstraint(constraint.get());
    constraint.reset();
    otherBody->SetMassShare(1);
    ownBody = otherBody = nullptr;
}

void Joint::LeaveBody(const RigidBody& body) {
    if (ownBody == &body || otherBody == &body) Leave();
}
