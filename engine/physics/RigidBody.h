#pragma once
#include "engine/physics/Physics.h"
#include "engine/physics/Placement.h"
#include "engine/scene/Object.h"
#include <memory>
#include <optional>

class btCollisionShape;
class btRigidBody;
class Collider;
class WheelCollider;

// Moves its object as forces and collisions tell. Game code may still place the object by its transform:
// that keeps the velocities. Values that are no finite numbers are refused.
class RigidBody : public Component {
public:
    RigidBody();
    ~RigidBody() override;

    Vec3 Velocity() const;
    void SetVelocity(const Vec3& velocity);
    float Speed() const;
    // Radians a second, about each axis.
    Vec3 AngularVelocity() const;
    void SetAngularVelocity(const Vec3& velocity);
    Vec3 VelocityAt(const Vec3& point) const;

    float Mass() const { return mass; }
    void SetMass(float newMass);
    // In the object's own space; the middle of the colliders until it is set.
    Vec3 CenterOfMass() const;
    void SetCenterOfMass(const Vec3& center);
    void SetDrag(float newDrag);
    void SetAngularDrag(float newDrag);
    bool UsesGravity() const { return usesGravity; }
    void SetUsesGravity(bool uses);
    // Moved by game code alone, and pushes others.
    bool IsKinematic() const { return isKinematic; }
    void SetKinematic(bool kinematic);

    // These act over the next step.
    void AddForce(const Vec3& force);
    void AddTorque(const Vec3& torque);
    // At once, whatever the mass.
    void AddVelocity(const Vec3& change) { SetVelocity(Velocity() + change); }
    // Takes along what lies on a kinematic body, which placing it would not.
    void MoveTo(const Vec3& position);

    bool IsAsleep() const;

    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class Collider;
    friend class Contacts;
    friend class Joint;
    friend class PhysicsWorld;
    friend class WheelStep;

    // Takes over what game code did since the last step.
    void Follow();
    void FollowPlace(const Mat4& place);
    void PlaceBullet();
    void BuildShape();
    void WeighIn();
    void Enter();
    void Leave();
    Vec3 Gravity() const { return usesGravity ? Physics::Gravity : Vec3(0); }
    // For joints.
    void Shift(const Vec3& way);
    void SetMassShare(float share);
    // Around a step.
    void BeginStep(float seconds);
    void TakeForces(float seconds);
    void WriteBack(float seconds);
    void Wake();
    bool Accepts(bool isFinite, const char* what) const;

    float mass = 1, drag = 0, angularDrag = 0.05f;
    bool usesGravity = true, isKinematic = false;
    std::optional<Vec3> centerOfMass;

    std::unique_ptr<btRigidBody> bullet;
    std::unique_ptr<btCollisionShape> shape; // none while a collider's own does
    std::vector<Collider*> parts;
    std::vector<WheelCollider*> wheels;
    Mat4 matrix{0};
    Placement place;
    Pose frame; // Bullet's place of the body, seen from the object's
    Vec3 velocityBefore{0, 0, 0};
    float massShare = 1; // of the mass that is simulated
    int layer = 0;
    bool isInWorld = false, isShapeStale = true, isWeightStale = true, wasPlaced = false, isCarrying = false;

    SCENE_FIELDS(mass, drag, angularDrag, usesGravity, isKinematic, centerOfMass)
};
