#pragma once
#include "engine/physics/joints/Joint.h"

// A tow bar: the bodies nod freely, and turn and roll up to a limit.
class SixAxisJoint : public Joint {
public:
    struct Limit {
        float degrees = 0; // to both sides
        float bounciness = 0;

        FIELDS(degrees, bounciness)
    };

    Limit turning, rolling;
    // Above 1 the other body pulls on this one as if it were that much lighter.
    float connectedMassScale = 1;

protected:
    std::unique_ptr<btTypedConstraint> Make(RigidBody& own, RigidBody& other, const Pose& inOwn,
                                            const Pose& inOther) override;
    float ConnectedMassShare() const override;

private:
    SCENE_FIELDS(turning, rolling, connectedMassScale)
};
