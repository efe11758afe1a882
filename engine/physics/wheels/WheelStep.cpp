/*
 * Works out how wheels carry, drive, brake and hold a body during one physics step. The
 * constructor copies the body's motion and mounts its wheels; Run shares out the mass, finds the
 * ground and then takes short inner steps, in which RunWheel measures a suspension's travel and
 * has Carry and Grip answer it. Their pushes change the copied motion at once and add up for
 * Bullet. Ground, spin and held point stay in the WheelCollider, as the next step goes on from
 * them.
 */
#include "engine/physics/wheels/WheelStep.h"
#include "engine/physics/BulletMath.h"
#include "engine/physics/Physics.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/wheels/WheelCollider.h"
#include <algorithm>
#include <btBulletDynamicsCommon.h>

static constexpr float WheelMass = 20;
static constexpr float SteepestGround = 0.3f;  // share of its normal that points up the suspension
static constexpr float HoldingSpeed = 0.5f;    // below it a braked wheel stands
static constexpr float FurthestAstray = 0.1f;  // from where a wheel was expected
static constexpr float LongestStretch = 0.05f; // of a tyre that stands

static Vec3 At(const Vec3& arm, const Vec3& velocity, const Vec3& spin) {
    return velocity + glm::cross(spin, arm);
}

WheelStep::WheelStep(RigidBody& body) : body(body) {
    const btRigidBody& bullet = *body.bullet;
    Pose pose = FromBullet(bullet.getWorldTransform());
    position = pose.position;
    rotation = pose.rotation;
    velocity = body.Velocity();
    spin = body.AngularVelocity();
    mass = body.mass;
    const btMatrix3x3& inertia = bullet.getInvInertiaTensorWorld();
    // Bullet simulates only massShare of the mass, so its inverse inertia is too large by as much;
    // the copy reckons with the whole body.
    for (int i = 0; i < 3; ++i) inverseInertia[i] = FromBullet(inertia.getColumn(i)) * body.massShare;

    for (WheelCollider* wheel : body.wheels) {
        if (count == mounts.size()) break;
        const Transform& transform = wheel->GetTransform();
        Quat turn = glm::conjugate(rotation) * transform.Rotation();
        mounts[count++] = {wheel, pose.PointToLocal(transform.Position()), turn * Up,
                           turn * AngleAxis(wheel->steerAngle, Up) * Forward,
                           std::max(transform.Scale().y, 1e-3f)};
    }
}

void WheelStep::ShareMass() {
    // The evenest shares that keep the body level about its center of mass.
    glm::dmat3 sums(0);
    for (size_t i = 0; i < count; ++i) {
        glm::dvec3 row(1, mounts[i].place.x, mounts[i].place.z);
        sums += glm::outerProduct(row, row);
    }
    // Fewer than three wheels, or wheels in a line, leave no single answer; then all share
    // equally. Measured against the diagonal, the test does not depend on the car's size.
    bool isSpread = glm::determinant(sums) > 1e-3 * sums[0][0] * sums[1][1] * sums[2][2];
    // The first column gives shares that add up to 1 and have no moment about the center. With
    // four wheels at x 1 and -1, two at z 1 and two at z -2, the former carry 1/3 each and the
    // latter 1/6.
    glm::dvec3 shares = isSpread ? glm::inverse(sums)[0] : glm::dvec3(1 / sums[0][0], 0, 0);
    for (size_t i = 0; i < count; ++i) {
        const Vec3& place = mounts[i].place;
        double share = shares.x + shares.y * place.x + shares.z * place.z;
        mounts[i].wheel->sprungMass = std::max(float(share), 0.0f) * mass;
    }
}

float WheelStep::HeightOver(const WheelCollider::Ground& ground, const Vec3& point, const Vec3& up) {
    if (!ground.isThere) return 0;
    // Dividing by the cosine turns the distance from the plane into the one along the suspension:
    // 0.4 at a cosine of 0.8 makes 0.5.
    return glm::dot(point - ground.point, ground.normal) /
           std::max(glm::dot(up, ground.normal), SteepestGround);
}

WheelCollider::Ground WheelStep::LookDown(const Mount& mount, const Vec3& top, float lift) const {
    WheelCollider& wheel = *mount.wheel;
    Vec3 up = rotation * mount.up;
    // From above the wheel, so that ground which has risen into it is found.
    lift += 2 * wheel.radius * mount.scale;
    // With radius 0.3, distance 0.2, scale 1 and no extra lift, the ray starts 0.6 above top and
    // is 1.1 long. It ends 0.5 below top, at the lowest point of a fully hanging wheel.
    float reach = lift + (wheel.suspensionDistance + wheel.radius) * mount.scale;
    auto hit = PhysicsWorld::Get().Cast({top + up * lift, -up, reach, -1, &body}, false);
    // Even a look that finds nothing keeps its place, so the next step can rely on it.
    if (!hit || glm::dot(hit->normal, up) <= SteepestGround) return {.seenFrom = top};
    RigidBody* ground = hit->collider->Body();
    wheel.contact.collider = hit->collider;
    return {true, hit->point, hit->normal, ground ? ground->VelocityAt(hit->point) : Vec3(0), top};
}

void WheelStep::FindGround(Mount& mount, float seconds) const {
    Vec3 top = position + rotation * mount.place, up = rotation * mount.up;
    // What the last step found ahead lies below by now, unless something else has moved the body.
    WheelCollider::Ground& ahead = mount.wheel->ground;
    mount.below = glm::distance(ahead.seenFrom, top) < FurthestAstray ? ahead : LookDown(mount, top, 0);
    Vec3 way = At(top - position, velocity, spin) * seconds;
    ahead = LookDown(mount, top + way, glm::length(way) / 2);
    // On a crest the plane ahead, drawn back to here, passes above the one below; in a hollow it
    // passes beneath. Where either is missing this means nothing, and GroundOf returns before it
    // asks.
    mount.isCrest = HeightOver(ahead, top, up) < HeightOver(mount.below, top, up);
}

// The direction must have length 1. A push through the center of mass moves the whole mass; one
// beside it also turns the body and so meets less.
float WheelStep::MassAt(const Vec3& point, const Vec3& direction) const {
    Vec3 arm = point - position;
    Vec3 turning = glm::cross(inverseInertia * glm::cross(arm, direction), arm);
    return 1 / (1 / mass + glm::dot(turning, direction));
}

// Carry and Hold of later wheels see this change within the same inner step, while LoadOf and Roll
// answer to seenVelocity and seenSpin.
void WheelStep::Push(const Vec3& push, const Vec3& point) {
    Vec3 turn = glm::cross(point - position, push);
    velocity += push / mass;
    spin += inverseInertia * turn;
    impulse += push;
    angularImpulse += turn;
}

void WheelStep::Run(float seconds) {
    ShareMass();
    for (size_t i = 0; i < count; ++i) FindGround(mounts[i], seconds);
    const btRigidBody& bullet = *body.bullet;
    // Forces already on the body move the copy too, but stay out of impulse, so that they are not
    // applied to Bullet twice.
    Vec3 pull = FromBullet(bullet.getTotalForce()) / (mass * body.massShare) + body.Gravity();
    Vec3 turn = inverseInertia * (FromBullet(bullet.getTotalTorque()) / body.massShare);

    // A sixtieth of a second makes 5 inner steps, a hundredth the least number, 4.
    int steps = std::clamp(int(std::ceil(seconds / 0.004f)), 4, 8);
    float part = seconds / float(steps);
    for (int step = 0; step < steps; ++step) {
        seenVelocity = velocity;
        seenSpin = spin;
        velocity += pull * part;
        spin += turn * part;
        // Back and forth, since each hard stop leaves less to the next.
        for (size_t i = 0; i < count; ++i) RunWheel(mounts[step % 2 ? count - 1 - i : i], part);
        position += velocity * part;
        rotation = glm::normalize(rotation + Quat(0, spin * part * 0.5f) * rotation);
    }
    // Spread over the step, the summed impulse becomes a force, cut to the share of the mass that
    // Bullet simulates.
    body.bullet->applyCentralForce(ToBullet(impulse / seconds * body.massShare));
    body.bullet->applyTorque(ToBullet(angularImpulse / seconds * body.massShare));
}

const WheelCollider::Ground& WheelStep::GroundOf(const Mount& mount, const Vec3& top, const Vec3& up) {
    const WheelCollider::Ground &ahead = mount.wheel->ground, &below = mount.below;
    if (!ahead.isThere || !below.isThere) return ahead;
    bool isNextHigher = HeightOver(ahead, top, up) < HeightOver(below, top, up);
    return isNextHigher == mount.isCrest ? below : ahead;
}

void WheelStep::RunWheel(Mount& mount, float seconds) {
    WheelCollider& wheel = *mount.wheel;
    Vec3 top = position + rotation * mount.place, up = rotation * mount.up;
    float radius = std::max(wheel.radius * mount.scale, 0.01f);
    float distance = std::max(wheel.suspensionDistance * mount.scale, 0.0f);
    const WheelCollider::Ground& ground = GroundOf(mount, top, up);
    float height = HeightOver(ground, top, up);
    // With distance 0.2, radius 0.3 and height 0.4 the suspension is in by 0.1. Beyond distance
    // the excess is kept for Carry; just the reported travel is clamped.
    float travel = ground.isThere ? distance + radius - height : 0;
    wheel.isOnGround = travel > 0;
    wheel.travel = std::clamp(travel, 0.0f, distance) / mount.scale;
    if (!wheel.isOnGround) {
        wheel.isHolding = false;
        Roll(wheel, {glm::dot(velocity, rotation * mount.forward), 0}, 0, radius, seconds);
        return;
    }

    Vec3 point = top - up * height;
    Footing footing{.point = point,
                    .normal = ground.normal,
                    .groundVelocity = ground.velocity,
                    .motion = At(point - position, seenVelocity, seenSpin) - ground.velocity,
                    .travel = travel,
                    .distance = distance,
                    .upright = std::max(glm::dot(up, ground.normal), SteepestGround)};
    // Carry reads the velocity that Push then changes, so it comes first. Grip gets the spring's
    // load, so a hard stop adds no friction.
    float load = LoadOf(mount, footing), push = Carry(footing, load, seconds);
    Push(footing.normal * push, point);
    Grip(mount, footing, load, radius, seconds);
    wheel.contact.point = point;
    wheel.contact.normal = footing.normal;
    wheel.contact.force = push / seconds;
}

float WheelStep::LoadOf(const Mount& mount, const Footing& footing) const {
    const WheelCollider::Spring& spring = mount.wheel->suspensionSpring;
    float closing = -glm::dot(footing.motion, footing.normal);
    // A wheel at rest at its target position bears just its share of the weight: 300 kg at a
    // gravity of -9.81 make 2943. With a spring of 30000 and scale 1, each 0.01 further in adds
    // 300.
    float load = mount.wheel->sprungMass * -Physics::Gravity.y +
                 (spring.spring * (footing.travel - spring.targetPosition * footing.distance) +
                  spring.damper * closing / footing.upright) /
                     mount.scale;
    return std::max(load, 0.0f);
}

float WheelStep::Carry(const Footing& footing, float load, float seconds) const {
    float push = load * seconds, excess = footing.travel - footing.distance;
    if (excess <= 0) return push;
    // Fully in: a hard stop.
    float leaving = std::min(0.2f * excess / seconds, 2.0f);
    float closing =
        glm::dot(footing.groundVelocity - At(footing.point - position, velocity, spin), footing.normal);
    // Enough to end the sinking and to leave at a speed that takes back a fifth of the excess each
    // inner step: 0.01 too far over 0.004 s gives 0.5. The spring's push remains the least.
    return std::max(push, (closing + leaving) * MassAt(footing.point, footing.normal));
}

void WheelStep::Grip(const Mount& mount, const Footing& footing, float load, float radius, float seconds) {
    WheelCollider& wheel = *mount.wheel;
    const Vec3& normal = footing.normal;
    Vec3 forward = rotation * mount.forward;
    Vec3 along = Normalized(forward - normal * glm::dot(forward, normal)), across = glm::cross(normal, along);
    Vec2 speed(glm::dot(footing.motion, along), glm::dot(footing.motion, across));
    Vec2 grip = Roll(wheel, speed, load, radius, seconds);
    // Friction ends a sideways motion, it never turns it back.
    float most = std::abs(speed.y) * mass / float(count);
    // Of 1200 kg on four wheels, sliding at 0.5, each wheel may take 150 at most.
    grip.y = std::clamp(grip.y, -most, most);
    // Comes after Roll, which sets the spin to exactly 0 when the brake can stop it.
    bool isLocked = wheel.spin == 0 && wheel.brakeTorque > 0;
    if (isLocked && glm::length(speed) < HoldingSpeed)
        grip = Hold(wheel, footing.groundVelocity, footing.point, along, across, load, seconds);
    else
        wheel.isHolding = false;
    Vec3 up = rotation * mount.up;
    Push(along * grip.x + across * grip.y, footing.point + up * wheel.forceDistance * mount.scale);
}

Vec2 WheelStep::Roll(WheelCollider& wheel, const Vec2& speed, float load, float radius, float seconds) const {
    float inertia = 0.5f * WheelMass * radius * radius, reference = std::max(std::abs(speed.x), 1.0f);
    const FrictionCurve &lengthwise = wheel.forwardFriction, &sideways = wheel.sidewaysFriction;
    auto slip = [&] { return (wheel.spin * radius - speed.x) / reference; };

    // The ground turns a light wheel within less than an inner step: the pull's change is counted in.
    float pull = std::copysign(lengthwise.At(slip()), slip()) * load * radius;
    float stiffness = lengthwise.SlopeAt(slip()) * load * radius * radius / reference;
    // With load 3000, radius 0.3, slope 5 and a reference of 1, stiffness is 1350. Over 0.004 s it
    // adds 5.4 to an inertia of 0.9, so the spin changes by a seventh of what inertia alone would
    // allow.
    wheel.spin += (wheel.motorTorque - pull) * seconds / (inertia + stiffness * seconds);
    // The engine spins a wheel no faster than it holds best; otherwise weak tyres would not climb.
    float widest = lengthwise.extremumSlip * reference;
    // At speed 10, an extremum slip of 0.4 and radius 0.3 keep the spin between 20 and 46.7. The
    // brake comes later, so it can still lock the wheel.
    wheel.spin = std::clamp(wheel.spin, (speed.x - widest) / radius, (speed.x + widest) / radius);
    float resistance = wheel.motorTorque == 0 ? wheel.rollingResistance * load * radius : 0;
    float stop = (wheel.brakeTorque / inertia + resistance / (inertia + stiffness * seconds)) * seconds;
    wheel.spin = std::abs(wheel.spin) <= stop ? 0 : wheel.spin - std::copysign(stop, wheel.spin);
    wheel.rolled += wheel.spin * seconds;
    if (std::abs(wheel.rolled) > Pi) wheel.rolled = std::remainder(wheel.rolled, 2 * Pi);

    wheel.contact.forwardSlip = slip();
    wheel.contact.sidewaysSlip = speed.y / reference;
    return Vec2(std::copysign(lengthwise.At(slip()), slip()),
                -std::copysign(sideways.At(speed.y / reference), speed.y)) *
           load * seconds;
}

Vec2 WheelStep::Hold(WheelCollider& wheel, const Vec3& groundVelocity, const Vec3& point, const Vec3& along,
                     const Vec3& across, float load, float seconds) const {
    wheel.heldPoint += groundVelocity * seconds;
    Vec3 gap = point - wheel.heldPoint;
    if (!wheel.isHolding || glm::length(gap) > LongestStretch) { // it stands anew
        wheel.heldPoint = point;
        gap = Vec3(0);
    }
    wheel.isHolding = true;
    // A tenth of the stretch is to be made good each inner step, or a parked car would creep: 0.01
    // over 0.004 s asks for a speed of 0.25.
    Vec3 leaving = At(point - position, velocity, spin) - groundVelocity + gap * 0.1f / seconds;
    auto push = [&](const FrictionCurve& curve, const Vec3& axis) {
        float most = curve.At(curve.extremumSlip) * load * seconds;
        // The push that would end this motion at once, but no more than the tyre's grip at its
        // extremum, so a car may still slide.
        return std::clamp(-glm::dot(leaving, axis) * MassAt(point, axis), -most, most);
    };
    return {push(wheel.forwardFriction, along), push(wheel.sidewaysFriction, across)};
}
