#pragma once
#include "engine/scene/Object.h"
#include <memory>

class btTypedConstraint;
class RigidBody;

// Holds its object's body and another one together, as they lie when the first step comes. Joined bodies do
// not collide with each other. It goes when the other body dies.
class Joint : public Component {
public:
    Joint();
    ~Joint() override;

    // Set up the joint first.
    void Connect(RigidBody& other);

    Vec3 anchor{0, 0, 0}; // in the object's own space

    void OnEnabled() override;
    void OnDisabled() override;

protected:
    // The places of the anchor are seen from each body.
    virtual std::unique_ptr<btTypedConstraint> Make(RigidBody& own, RigidBody& other, const Pose& inOwn,
                                                    const Pose& inOther) = 0;
    // The joint's axes in the object's own space.
    virtual Quat Axes() const { return NoRotation; }
    virtual void BeforeStep(btTypedConstraint&) {}
    // Of the other body's mass, that much is simulated.
    virtual float ConnectedMassShare() const { return 1; }
    static class btRigidBody& ForBullet(RigidBody& body);

private:
    friend class PhysicsWorld;

    void Follow();
    void TakeAnchors(RigidBody& own, RigidBody& other);
    void Leave();
    void LeaveBody(const RigidBody& body);

    Ref<RigidBody> connectedBody;
    std::unique_ptr<btTypedConstraint> constraint;
    RigidBody *ownBody = nullptr, *otherBody = nullptr; // of the constraint
    bool hasAnchors = false;
    Pose ownAnchor, otherAnchor; // seen from the objects
    Pose ownFrame, otherFrame;

    SCENE_FIELDS(anchor, connectedBody)
};
