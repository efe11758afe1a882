/*
 * Joins two bodies by a Bullet hinge and renews its limits before each step, since whether they
 * bounce depends on how fast the bodies turn against each other just then.
 */
#include "engine/physics/joints/HingeJoint.h"
#include "engine/physics/BulletMath.h"
#include <btBulletDynamicsCommon.h>

REGISTER_COMPONENT(HingeJoint, Joint);

// Bullet turns its hinges about Z.
Quat HingeJoint::Axes() const { return FromToRotation(Forward, axis); }

std::unique_ptr<btTypedConstraint> HingeJoint::Make(RigidBody& own, RigidBody& other, const Pose& inOwn,
                                                    const Pose& inOther) {
    auto hinge = std::make_unique<btHingeConstraint>(ForBullet(own), ForBullet(other), ToBullet(inOwn),
                                                     ToBullet(inOther));
    // Bullet leaves a hinge free when its lower limit lies above the upper one.
    if (!limits) hinge->setLimit(1, -1); // free
    return hinge;
}

void HingeJoint::BeforeStep(btTypedConstraint& constraint) {
    if (!limits) return;
    auto& hinge = static_cast<btHingeConstraint&>(constraint);
    // The length of the whole relative spin counts, not just its part about the axis.
    btVector3 turning =
        hinge.getRigidBodyA().getAngularVelocity() - hinge.getRigidBodyB().getAngularVelocity();
    bool bounces = turning.length() >= limits->bounceSpeed;
    hinge.setLimit(limits->min * Radians, limits->max * Radians, 0.9f, 0.3f,
                   bounces ? limits->bounciness : 0);
}
