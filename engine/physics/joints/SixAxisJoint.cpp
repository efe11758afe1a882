/*
 * Sets up Bullet's constraint of six axes: 0 to 2 slide and are locked here, 3 to 5 turn about X,
 * Y and Z.
 */
#include "engine/physics/joints/SixAxisJoint.h"
#include "engine/physics/BulletMath.h"
#include <btBulletDynamicsCommon.h>

REGISTER_COMPONENT(SixAxisJoint, Joint);

// A scale of 4 has a quarter of the other body's mass simulated; 0 and below count as 1.
float SixAxisJoint::ConnectedMassShare() const { return connectedMassScale > 0 ? 1 / connectedMassScale : 1; }

std::unique_ptr<btTypedConstraint> SixAxisJoint::Make(RigidBody& own, RigidBody& other, const Pose& inOwn,
                                                      const Pose& inOther) {
    auto joint = std::make_unique<btGeneric6DofSpring2Constraint>(ForBullet(own), ForBullet(other),
                                                                  ToBullet(inOwn), ToBullet(inOther), RO_XYZ);
    joint->setLinearLowerLimit({0, 0, 0});
    joint->setLinearUpperLimit({0, 0, 0});
    joint->setLimit(3, 1, -1); // free
    int axis = 4;
    // The order matters: turning goes to axis 4, rolling to axis 5.
    for (const Limit& limit : {turning, rolling}) {
        joint->setLimit(axis, -limit.degrees * Radians, limit.degrees * Radians);
        joint->setBounce(axis, limit.bounciness);
        ++axis;
    }
    return joint;
}
