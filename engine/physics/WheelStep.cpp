#include "engine/physics/WheelStep.h"
#include "engine/physics/BulletMath.h"
#include "engine/physics/Physics.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/WheelCollider.h"
#include <btBulletDynamicsCommon.h>

static constexpr float WheelMass = 20;
static constexpr float SteepestGround = 0.3f; // share of its normal that points up the suspension
static constexpr float HoldingSpeed = 0.5f;   // below it a braked wheel stands

WheelStep::WheelStep(RigidBody& body) : body(body) {
    const btRigidBody& bullet = *body.bullet;
    Pose pose = FromBullet(bullet.getWorldTransform());
    position = pose.position;
    rotation = pose.rotation;
    velocity = body.Velocity();
    spin = body.AngularVelocity();
    mass = body.mass;
    const btMatrix3x3& inertia = bullet.getInvInertiaTensorWorld();
    for (int i = 0; i < 3; ++i) inverseInertia[i] = FromBullet(inertia.getColumn(i)) * body.massShare;

    for (WheelCollider* wheel : body.wheels) {
        if (count == mounts.size()) break;
        const Transform& transform = wheel->GetTransform();
        Quat turn = glm::conjugate(rotation) * transform.Rotation();
        mounts[count++] = {wheel, pose.PointToLocal(transform.Position()), turn * Up,
                           turn * AngleAxis(wheel->steerAngle, Up) * Forward, transform.Scale().y};
    }
}

void WheelStep::ShareMass() {
    // The evenest shares that keep the body level about its center of mass.
    glm::dmat3 sums(0);
    for (size_t i = 0; i < count; ++i) {
        glm::dvec3 row(1, mounts[i].place.x, mounts[i].place.z);
        sums += glm::outerProduct(row, row);
    }
    bool isSpread = glm::determinant(sums) > 1e-3 * sums[0][0] * sums[1][1] * sums[2][2];
    glm::dvec3 shares = isSpread ? glm::inverse(sums)[0] : glm::dvec3(1 / sums[0][0], 0, 0);
    for (size_t i = 0; i < count; ++i) {
        const Vec3& place = mounts[i].place;
        double share = shares.x + shares.y * place.x + shares.z * place.z;
        mounts[i].wheel->sprungMass = std::max(float(share), 0.0f) * mass;
    }
}

void WheelStep::FindGround(Mount& mount) const {
    WheelCollider& wheel = *mount.wheel;
    Vec3 up = rotation * mount.up;
    float radius = wheel.radius * mount.scale;
    // From above the wheel, so that ground which has risen into it is found.
    float lift = 2 * radius, reach = lift + wheel.suspensionDistance * mount.scale + radius;
    Vec3 top = position + rotation * mount.place + up * lift;
    auto hit = PhysicsWorld::Get().Cast({top, -up, reach, -1, &body}, false);
    mount.hasGround = hit && glm::dot(hit->normal, up) > SteepestGround;
    if (!mount.hasGround) return;
    mount.groundPoint = hit->point;
    mount.groundNormal = hit->normal;
    RigidBody* ground = hit->collider->Body();
    mount.groundVelocity = ground ? ground->VelocityAt(hit->point) : Vec3(0);
    wheel.contact.collider = hit->collider;
}

static Vec3 At(const Vec3& arm, const Vec3& velocity, const Vec3& spin) {
    return velocity + glm::cross(spin, arm);
}

float WheelStep::MassAt(const Vec3& point, const Vec3& direction) const {
    Vec3 arm = point - position;
    Vec3 turning = glm::cross(inverseInertia * glm::cross(arm, direction), arm);
    return 1 / (1 / mass + glm::dot(turning, direction));
}

void WheelStep::Push(const Vec3& push, const Vec3& point) {
    Vec3 turn = glm::cross(point - position, push);
    velocity += push / mass;
    spin += inverseInertia * turn;
    impulse += push;
    angularImpulse += turn;
}

void WheelStep::Run(float seconds) {
    ShareMass();
    for (size_t i = 0; i < count; ++i) FindGround(mounts[i]);
    const btRigidBody& bullet = *body.bullet;
    Vec3 pull =
        FromBullet(bullet.getTotalForce()) / (mass * body.massShare) + FromBullet(bullet.getGravity());
    Vec3 turn = inverseInertia * (FromBullet(bullet.getTotalTorque()) / body.massShare);

    int steps = std::clamp(int(std::ceil(seconds / 0.004f)), 4, 8);
    float part = seconds / float(steps);
    for (int step = 0; step < steps; ++step) {
        seenVelocity = velocity;
        seenSpin = spin;
        velocity += pull * part;
        spin += turn * part;
        for (size_t i = 0; i < count; ++i) RunWheel(mounts[i], part);
        position += velocity * part;
        rotation = glm::normalize(rotation + Quat(0, spin * part * 0.5f) * rotation);
    }
    body.bullet->applyCentralForce(ToBullet(impulse / seconds * body.massShare));
    body.bullet->applyTorque(ToBullet(angularImpulse / seconds * body.massShare));
}

void WheelStep::RunWheel(Mount& mount, float seconds) {
    WheelCollider& wheel = *mount.wheel;
    Vec3 top = position + rotation * mount.place, up = rotation * mount.up,
         forward = rotation * mount.forward;
    float radius = std::max(wheel.radius * mount.scale, 0.01f);
    float distance = std::max(wheel.suspensionDistance * mount.scale, 0.0f);

    float height = 0, travel = 0, upright = 1;
    if (mount.hasGround) {
        upright = std::max(glm::dot(up, mount.groundNormal), SteepestGround);
        height = glm::dot(top - mount.groundPoint, mount.groundNormal) / upright;
        travel = distance + radius - height;
    }
    wheel.isOnGround = travel > 0;
    wheel.travel = std::clamp(travel / mount.scale, 0.0f, wheel.suspensionDistance);
    if (!wheel.isOnGround) {
        wheel.isHolding = false;
        Roll(wheel, {glm::dot(velocity, forward), 0}, 0, radius, seconds);
        return;
    }

    const Vec3& normal = mount.groundNormal;
    Vec3 point = top - up * height;
    Vec3 arm = point - position, motion = At(arm, seenVelocity, seenSpin) - mount.groundVelocity;
    float closing = -glm::dot(motion, normal);
    const WheelCollider::Spring& spring = wheel.suspensionSpring;
    float load =
        wheel.sprungMass * -Physics::Gravity.y +
        (spring.spring * (travel - spring.targetPosition * distance) + spring.damper * closing / upright) /
            mount.scale;
    load = std::max(load, 0.0f);
    float push = load * seconds;
    if (float excess = travel - distance; excess > 0) {
        // Fully in: a hard stop.
        float leaving = std::min(0.2f * excess / seconds, 2.0f);
        closing = glm::dot(mount.groundVelocity - At(arm, velocity, spin), normal);
        push = std::max(push, (closing + leaving) * MassAt(point, normal));
    }
    Push(normal * push, point);

    Vec3 along = Normalized(forward - normal * glm::dot(forward, normal)), across = glm::cross(normal, along);
    Vec2 speed(glm::dot(motion, along), glm::dot(motion, across));
    Vec2 grip = Roll(wheel, speed, load, radius, seconds);
    // Friction ends a sideways motion, it never turns it back.
    float most = std::abs(speed.y) * mass / float(count);
    grip.y = std::clamp(grip.y, -most, most);
    bool isLocked = wheel.spin == 0 && wheel.brakeTorque > 0;
    if (isLocked && glm::length(speed) < HoldingSpeed)
        grip = Hold(wheel, mount, point, along, across, load, seconds);
    else
        wheel.isHolding = false;
    Push(along * grip.x + across * grip.y, point + up * wheel.forceDistance * mount.scale);

    wheel.contact.point = point;
    wheel.contact.normal = normal;
    wheel.contact.force = push / seconds;
}

Vec2 WheelStep::Roll(WheelCollider& wheel, const Vec2& speed, float load, float radius, float seconds) const {
    float inertia = 0.5f * WheelMass * radius * radius, reference = std::max(std::abs(speed.x), 1.0f);
    const FrictionCurve &lengthwise = wheel.forwardFriction, &sideways = wheel.sidewaysFriction;
    auto slip = [&] { return (wheel.spin * radius - speed.x) / reference; };

    // The ground turns a light wheel within less than an inner step: the pull's change is counted in.
    float pull = std::copysign(lengthwise.At(slip()), slip()) * load * radius;
    float stiffness = lengthwise.SlopeAt(slip()) * load * radius * radius / reference;
    wheel.spin += (wheel.motorTorque - pull) * seconds / (inertia + stiffness * seconds);
    // More slip than this changes nothing but the time that it takes to end.
    float widest = std::max(lengthwise.extremumSlip, lengthwise.asymptoteSlip) * reference;
    wheel.spin = std::clamp(wheel.spin, (speed.x - widest) / radius, (speed.x + widest) / radius);
    float stop = wheel.brakeTorque / inertia * seconds;
    wheel.spin = std::abs(wheel.spin) <= stop ? 0 : wheel.spin - std::copysign(stop, wheel.spin);
    wheel.rolled = std::remainder(wheel.rolled + wheel.spin * seconds, 2 * Pi);

    wheel.contact.forwardSlip = slip();
    wheel.contact.sidewaysSlip = speed.y / reference;
    return Vec2(std::copysign(lengthwise.At(slip()), slip()),
                -std::copysign(sideways.At(speed.y / reference), speed.y)) *
           load * seconds;
}

Vec2 WheelStep::Hold(WheelCollider& wheel, const Mount& mount, const Vec3& point, const Vec3& along,
                     const Vec3& across, float load, float seconds) const {
    if (!wheel.isHolding) wheel.heldPoint = point;
    wheel.isHolding = true;
    wheel.heldPoint += mount.groundVelocity * seconds;
    Vec3 leaving = At(point - position, velocity, spin) - mount.groundVelocity +
                   (point - wheel.heldPoint) * 0.1f / seconds;
    const FrictionCurve* curves[] = {&wheel.forwardFriction, &wheel.sidewaysFriction};
    const Vec3* axes[] = {&along, &across};
    Vec2 push;
    for (int i = 0; i < 2; ++i) {
        float wanted = -glm::dot(leaving, *axes[i]) * MassAt(point, *axes[i]);
        float most = curves[i]->At(curves[i]->extremumSlip) * load * seconds;
        push[i] = std::clamp(wanted, -most, most);
        if (push[i] != wanted) wheel.isHolding = false; // it slides, and stands anew
    }
    return push;
}
