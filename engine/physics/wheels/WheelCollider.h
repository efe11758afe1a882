#pragma once
#include "engine/physics/colliders/Collider.h"
#include "engine/physics/wheels/FrictionCurve.h"

// A wheel with its suspension, below a body. It hangs under its object: at the object's place when fully in,
// a suspension distance lower when fully out. Sizes are in the object's own units; values that are no finite
// numbers are refused.
class WheelCollider : public Component {
public:
    struct Spring {
        float spring = 30000, damper = 4800;
        float targetPosition = 0.5f; // where a standing car rests: 0 is fully out, 1 fully in

        FIELDS(spring, damper, targetPosition)
    };
    struct Contact {
        Vec3 point, normal;
        Ref<Collider> collider;
        float forwardSlip, sidewaysSlip; // positive when it spins, and to the right
        float force;
    };

    float Radius() const { return radius; }
    void SetRadius(float value) { Set(radius, value); }
    float SuspensionDistance() const { return suspensionDistance; }
    void SetSuspensionDistance(float value) { Set(suspensionDistance, value); }
    const Spring& SuspensionSpring() const { return suspensionSpring; }
    void SetSuspensionSpring(const Spring& value);
    // How far above the wheel's lowest point the tyre's forces act.
    void SetForceDistance(float value) { Set(forceDistance, value); }
    const FrictionCurve& ForwardFriction() const { return forwardFriction; }
    void SetForwardFriction(const FrictionCurve& value) { Set(forwardFriction, value); }
    const FrictionCurve& SidewaysFriction() const { return sidewaysFriction; }
    void SetSidewaysFriction(const FrictionCurve& value) { Set(sidewaysFriction, value); }

    float MotorTorque() const { return motorTorque; }
    // Negative ones drive backwards.
    void SetMotorTorque(float value) { Set(motorTorque, value); }
    float BrakeTorque() const { return brakeTorque; }
    void SetBrakeTorque(float value) { Set(brakeTorque, value); }
    // Degrees, to the right.
    float SteerAngle() const { return steerAngle; }
    void SetSteerAngle(float value) { Set(steerAngle, value); }

    // The wheel's share of the body's mass; 0 before the first step.
    float SprungMass() const { return sprungMass; }
    // Its center, turned as it steers and rolls.
    Pose WorldPose() const;
    float Rpm() const;
    // As the last step found it; none in the air.
    const Contact* GroundContact() const { return isOnGround ? &contact : nullptr; }

    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class PhysicsWorld;
    friend class WheelStep;

    // A plane, as seen from the wheel.
    struct Ground {
        bool isThere = false;
        Vec3 point{0, 0, 0}, normal = Up, velocity{0, 0, 0};
        Vec3 seenFrom{1e9f, 0, 0};
    };

    void Set(float& field, float value);
    void Set(FrictionCurve& field, const FrictionCurve& value);
    void Refuse() const;

    float radius = 0.3f, suspensionDistance = 0.2f, forceDistance = 0;
    Spring suspensionSpring;
    FrictionCurve forwardFriction, sidewaysFriction{0.25f, 1, 0.6f, 0.75f, 1};
    float rollingResistance = 0; // share of its load that holds it back
    float motorTorque = 0, brakeTorque = 0, steerAngle = 0;

    RigidBody* body = nullptr;
    float sprungMass = 0;
    float travel = 0;           // from fully out
    float spin = 0, rolled = 0; // radians a second, radians
    bool isOnGround = false, isHolding = false;
    Contact contact;
    Ground ground;
    Vec3 heldPoint{0, 0, 0}; // where a braked wheel stands

    SCENE_FIELDS(radius, suspensionDistance, forceDistance, suspensionSpring, forwardFriction,
                 sidewaysFriction, rollingResistance, motorTorque, brakeTorque, steerAngle)
};
