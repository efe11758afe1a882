#pragma once
#include "engine/physics/joints/Joint.h"
#include <optional>

struct HingeLimits {
    float min = 0, max = 0; // degrees
    float bounciness = 0;
    float bounceSpeed = 0.2f; // slower ones do not bounce, in radians a second

    FIELDS(min, max, bounciness, bounceSpeed)
};

// Lets the bodies turn about one axis only.
class HingeJoint : public Joint {
public:
    Vec3 axis{1, 0, 0};
    std::optional<HingeLimits> limits;

protected:
    std::unique_ptr<btTypedConstraint> Make(RigidBody& own, RigidBody& other, const Pose& inOwn,
                                            const Pose& inOther) override;
    Quat Axes() const override;
    void BeforeStep(btTypedConstraint& constraint) override;

private:
    SCENE_FIELDS(axis, limits)
};
