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

    // Where a wheel stands, and how far its suspension is in.
    struct Footing {
        Vec3 point, normal, groundVelocity;
        Vec3 motion; // over the ground, as the inner step began
        float travel, distance, upright;
    };

    // How far the ground lies below a point, down the suspension.
    static float HeightOver(const WheelCollider::Ground& ground, const Vec3& point, const Vec3& up);

    void ShareMass();
    WheelCollider::Ground LookDown(const Mount& mount, const Vec3& top, float lift) const;
    void FindGround(Mount& mount, float seconds) const;
    // Over a crest the lower one of both grounds counts, in a hollow the higher one.
    static const WheelCollider::Ground& GroundOf(const Mount& mount, const Vec3& top, const Vec3& up);
    void RunWheel(Mount& mount, float seconds);
    // What weighs on the wheel by its spring.
    float LoadOf(const Mount& mount, const Footing& footing) const;
    // How hard the ground pushes the body up.
    float Carry(const Footing& footing, float load, float seconds) const;
    void Grip(const Mount& mount, const Footing& footing, float load, float radius, float seconds);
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
