/*
 * Guards a wheel's settings and reports its state. A setter given a bad number warns and keeps the
 * old value; WorldPose and Rpm are reckoned from the travel, roll and spin that WheelStep leaves
 * behind.
 */
#include "engine/physics/wheels/WheelCollider.h"
#include "engine/core/Log.h"
#include "engine/physics/PhysicsWorld.h"

REGISTER_COMPONENT(WheelCollider);

void WheelCollider::Refuse() const {
    Log::Warning(object->name + ": a wheel's value that is no finite number was refused");
}

void WheelCollider::Set(float& field, float value) {
    if (!IsFinite(value)) return Refuse();
    field = value;
}

void WheelCollider::Set(FrictionCurve& field, const FrictionCurve& value) {
    if (!value.IsFinite()) return Refuse();
    field = value;
}

void WheelCollider::SetSuspensionSpring(const Spring& value) {
    // One bad number refuses the whole spring.
    if (!IsFinite(Vec3(value.spring, value.damper, value.targetPosition))) return Refuse();
    suspensionSpring = value;
}

Pose WheelCollider::WorldPose() const {
    const Transform& transform = GetTransform();
    Quat rolling = AngleAxis(steerAngle, Up) * AngleAxis(rolled * Degrees, Right);
    // It rolls about its axle first and steers then, so the axle steers too. With a distance of
    // 0.2, a travel of 0.05 puts it 0.15 below the object.
    return {transform.PointToWorld({0, travel - suspensionDistance, 0}), transform.Rotation() * rolling};
}

float WheelCollider::Rpm() const { return spin * 60 / (2 * Pi); }

void WheelCollider::OnEnabled() { PhysicsWorld::Get().Add(*this); }
void WheelCollider::OnDisabled() { PhysicsWorld::Get().Remove(*this); }
