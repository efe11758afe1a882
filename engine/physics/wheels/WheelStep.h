#pragma once
#include "engine/physics/wheels/WheelCollider.h"
#include <array>

// Carries a body on its wheels through one physics step. One look at the ground serves several inner steps on
// a copy of the body's motion; the simulation gets the sum of their pushes.
class WheelStep {
public:
    explicit WheelStep(RigidBody& body);
    void Run(float seconds);

private:
    // A wheel, seen from the body's center of mass.
    struct Mount {
        WheelCollider* wheel;
        Vec3 place, up, forward;
        float scale;
        WheelCollider::Ground below; // the wheel holds the one ahead
        bool isCrest;                // between the two
    };

    // How far the ground lies below a point, down the suspension.
    static float HeightOver(const WheelCollider::Ground& ground, const Vec3& point, const Vec3& up);

    void ShareMass();
    WheelCollider::Ground LookDown(const Mount& mount, const Vec3& top, float lift) const;
    void FindGround(Mount& mount, float seconds) const;
    void RunWheel(Mount& mount, float seconds);
    // How the tyre pushes over its spring's load. Along and across its heading.
    Vec2 Roll(WheelCollider& wheel, const Vec2& speed, float load, float radius, float seconds) const;
    Vec2 Hold(WheelCollider& wheel, const Vec3& groundVelocity, const Vec3& point, const Vec3& forward,
              const Vec3& right, float load, float seconds) const;
    void Push(const Vec3& impulse, const Vec3& point);
    // The mass that a push at this point has to move.
    float MassAt(const Vec3& point, const Vec3& direction) const;

    RigidBody& body;
    std::array<Mount, 8> mounts;
    size_t count = 0;

    float mass;
    Mat3 inverseInertia;
    Vec3 position, velocity, spin;
    Quat rotation;
    // As the inner step began: springs and tyres all answer to that, so that none comes first.
    Vec3 seenVelocity, seenSpin;
    Vec3 impulse{0, 0, 0}, angularImpulse{0, 0, 0};
};
