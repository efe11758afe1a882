#include "engine/physics/RigidBody.h"
#include "engine/core/Log.h"
#include "engine/physics/BulletMath.h"
#include "engine/physics/Layers.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/physics/colliders/Collider.h"
#include "engine/physics/colliders/ColliderShape.h"
#include "engine/physics/wheels/WheelCollider.h"
#include <btBulletDynamicsCommon.h>

REGISTER_COMPONENT(RigidBody);

static constexpr float LeastMass = 0.01f;
static constexpr float Friction = 0.6f;
// Bullet turns a body by no more than this in one step.
static constexpr float WidestBulletTurn = 0.78f;

RigidBody::RigidBody() {
    btRigidBody::btRigidBodyConstructionInfo info(1, nullptr, nullptr, {1, 1, 1});
    info.m_friction = Friction;
    info.m_linearSleepingThreshold = 0.1f;
    info.m_angularSleepingThreshold = 0.15f;
    bullet = std::make_unique<btRigidBody>(info);
    bullet->setFlags(BT_DISABLE_WORLD_GRAVITY);
    bullet->setUserIndex(PhysicsWorld::BodyIndex);
    bullet->setUserPointer(this);
}

RigidBody::~RigidBody() = default;

bool RigidBody::Accepts(bool isFinite, const char* what) const {
    if (!isFinite) Log::Warning(object->name + ": " + what + " that is no finite number was refused");
    return isFinite;
}

void RigidBody::Wake() { bullet->activate(true); }

Vec3 RigidBody::Velocity() const { return FromBullet(bullet->getLinearVelocity()); }
float RigidBody::Speed() const { return bullet->getLinearVelocity().length(); }
Vec3 RigidBody::AngularVelocity() const { return FromBullet(bullet->getAngularVelocity()); }

void RigidBody::SetVelocity(const Vec3& velocity) {
    if (!Accepts(IsFinite(velocity), "a velocity") || velocity == Velocity()) return;
    bullet->setLinearVelocity(ToBullet(velocity));
    Wake();
}

void RigidBody::SetAngularVelocity(const Vec3& velocity) {
    if (!Accepts(IsFinite(velocity), "an angular velocity") || velocity == AngularVelocity()) return;
    bullet->setAngularVelocity(ToBullet(velocity));
    Wake();
}

Vec3 RigidBody::VelocityAt(const Vec3& point) const {
    return FromBullet(
        bullet->getVelocityInLocalPoint(ToBullet(point) - bullet->getWorldTransform().getOrigin()));
}

void RigidBody::SetMass(float newMass) {
    if (!Accepts(IsFinite(newMass), "a mass")) return;
    newMass = std::max(newMass, LeastMass);
    if (newMass == mass) return;
    mass = newMass;
    isWeightStale = true;
}

Vec3 RigidBody::CenterOfMass() const { return centerOfMass ? *centerOfMass : frame.position / place.scale; }

void RigidBody::SetCenterOfMass(const Vec3& center) {
    if (!Accepts(IsFinite(center), "a center of mass") || center == centerOfMass) return;
    centerOfMass = center;
    isShapeStale = true;
}

void RigidBody::SetDrag(float newDrag) {
    if (Accepts(IsFinite(newDrag), "a drag")) drag = newDrag;
}

void RigidBody::SetAngularDrag(float newDrag) {
    if (Accepts(IsFinite(newDrag), "an angular drag")) angularDrag = newDrag;
}

void RigidBody::SetUsesGravity(bool uses) {
    if (uses == usesGravity) return;
    usesGravity = uses;
    isWeightStale = true;
}

void RigidBody::SetKinematic(bool kinematic) {
    if (kinematic == isKinematic) return;
    isKinematic = kinematic;
    isWeightStale = true;
    Leave(); // comes back among the others of its kind
}

void RigidBody::AddForce(const Vec3& force) {
    if (!Accepts(IsFinite(force), "a force")) return;
    bullet->applyCentralForce(ToBullet(force * massShare));
    Wake();
}

void RigidBody::AddTorque(const Vec3& torque) {
    if (!Accepts(IsFinite(torque), "a torque")) return;
    bullet->applyTorque(ToBullet(torque * massShare));
    Wake();
}

void RigidBody::MoveTo(const Vec3& position) {
    if (!Accepts(IsFinite(position), "a position")) return;
    isCarrying = true;
    GetTransform().SetPosition(position);
}

bool RigidBody::IsAsleep() const { return !bullet->isActive(); }

void RigidBody::OnEnabled() { PhysicsWorld::Get().Add(*this); }
void RigidBody::OnDisabled() { PhysicsWorld::Get().Remove(*this); }

void RigidBody::Follow() {
    wasPlaced = false;
    if (!object->IsActiveInScene()) return Leave(); // destroyed in this frame
    const Mat4& now = object->transform.Matrix();
    if (now != matrix) FollowPlace(now);
    if (isInWorld && layer != object->layer) Leave();
}

void RigidBody::FollowPlace(const Mat4& now) {
    Placement next(now);
    if (!Accepts(IsFinite(next.pose) && IsFinite(next.scale), "a place")) {
        GetTransform().SetPosition(place.pose.position);
        GetTransform().SetRotation(place.pose.rotation);
        matrix = GetTransform().Matrix();
        return;
    }
    matrix = now;
    if (!next.HasSizeOf(place)) isShapeStale = true;
    place = next;
    wasPlaced = true;
    PlaceBullet();
}

void RigidBody::PlaceBullet() {
    btTransform at = ToBullet(place.pose * frame);
    bullet->setWorldTransform(at);
    // A kinematic body's speed is what lies between the two.
    if (!isKinematic || !isCarrying) bullet->setInterpolationWorldTransform(at);
    isCarrying = false;
    Wake();
}

void RigidBody::Enter() {
    if (!object->IsActiveInScene()) return;
    if (isShapeStale) BuildShape();
    if (isWeightStale) WeighIn();
    if (isInWorld) return;
    layer = object->layer;
    using World = PhysicsWorld;
    int group = World::Loose, touches = World::Scenery | World::Loose | World::Moved | World::Trigger;
    if (isKinematic) {
        group = World::Moved;
        touches = World::Loose | World::Trigger;
    } else if (layer == Layers::ThrownParts) {
        group = World::Thrown;
        touches = World::Scenery;
    }
    World::Get().ForBullet().addRigidBody(bullet.get(), group, touches);
    bullet->forceActivationState(wheels.empty() ? ACTIVE_TAG : DISABLE_DEACTIVATION);
    bullet->setDeactivationTime(0);
    isInWorld = true;
}

void RigidBody::Leave() {
    if (!isInWorld) return;
    PhysicsWorld& world = PhysicsWorld::Get();
    world.WakeNeighbours(*bullet);
    world.ForBullet().removeRigidBody(bullet.get());
    isInWorld = false;
}

void RigidBody::BuildShape() {
    Leave();
    isShapeStale = false;
    isWeightStale = true;
    frame = {};
    if (centerOfMass) frame.position = *centerOfMass * place.scale;
    if (parts.size() == 1 && !centerOfMass) {
        frame = parts[0]->ShapePose();
        bullet->setCollisionShape(&parts[0]->shape->ForBullet());
        shape.reset();
        return PlaceBullet();
    }
    if (!centerOfMass && !parts.empty()) {
        btVector3 low(1e30f, 1e30f, 1e30f), high = -low, partLow, partHigh;
        for (Collider* part : parts) {
            part->shape->ForBullet().getAabb(ToBullet(part->ShapePose()), partLow, partHigh);
            low.setMin(partLow);
            high.setMax(partHigh);
        }
        frame.position = FromBullet((low + high) / 2);
    }
    auto whole = std::make_unique<btCompoundShape>(false, int(parts.size()));
    for (Collider* part : parts)
        whole->addChildShape(ToBullet(frame.Inverse() * part->ShapePose()), &part->shape->ForBullet());
    bullet->setCollisionShape(whole.get());
    shape = std::move(whole);
    PlaceBullet();
}

void RigidBody::WeighIn() {
    isWeightStale = false;
    mass = std::max(mass, LeastMass); // scene files may say 0
    if (isKinematic) {
        bullet->setMassProps(0, {0, 0, 0});
        bullet->updateInertiaTensor();
        bullet->setCollisionFlags(btCollisionObject::CF_KINEMATIC_OBJECT);
        return;
    }
    float simulated = mass * massShare;
    btVector3 inertia;
    if (parts.empty()) {
        // As a box that reaches from wheel to wheel.
        btVector3 size(1, 1, 1);
        for (WheelCollider* wheel : wheels)
            size.setMax(ToBullet(place.pose.PointToLocal(wheel->GetTransform().Position())).absolute() * 2);
        btBoxShape(size / 2).calculateLocalInertia(simulated, inertia);
    } else {
        bullet->getCollisionShape()->calculateLocalInertia(simulated, inertia);
    }
    bullet->setCollisionFlags(btCollisionObject::CF_DYNAMIC_OBJECT);
    bullet->setMassProps(simulated, inertia);
    bullet->updateInertiaTensor();
    Wake();
}

void RigidBody::Shift(const Vec3& way) {
    place.pose.position += way;
    PlaceBullet();
}

void RigidBody::SetMassShare(float share) {
    if (share == massShare) return;
    massShare = share;
    WeighIn();
}

void RigidBody::BeginStep(float seconds) {
    velocityBefore = Velocity();
    if (isKinematic || !bullet->isActive()) return;
    bullet->setLinearVelocity(bullet->getLinearVelocity() * std::max(1 - drag * seconds, 0.0f));
    bullet->setAngularVelocity(bullet->getAngularVelocity() * std::max(1 - angularDrag * seconds, 0.0f));
}

void RigidBody::TakeForces(float seconds) {
    if (!isKinematic && bullet->isActive()) {
        btVector3 pull = bullet->getTotalForce() * bullet->getInvMass() + ToBullet(Gravity());
        btVector3 turn = bullet->getInvInertiaTensorWorld() * bullet->getTotalTorque();
        bullet->setLinearVelocity(bullet->getLinearVelocity() + pull * seconds);
        bullet->setAngularVelocity(bullet->getAngularVelocity() + turn * seconds);
    }
    bullet->clearForces();
}

void RigidBody::WriteBack(float seconds) {
    if (!isInWorld || isKinematic || !bullet->isActive()) return;
    btTransform now = bullet->getWorldTransform();
    Vec3 spin = AngularVelocity();
    if (float angle = glm::length(spin) * seconds; angle > WidestBulletTurn) {
        Quat before = (place.pose * frame).rotation;
        now.setRotation(ToBullet(glm::normalize(AngleAxis(angle * Degrees, spin) * before)));
        bullet->setWorldTransform(now);
    }
    Pose next = FromBullet(now) * frame.Inverse();
    if (!IsFinite(next) || !IsFinite(Velocity()) || !IsFinite(spin)) {
        Log::Warning(object->name + ": its motion was no finite number, and ends");
        bullet->setLinearVelocity({0, 0, 0});
        bullet->setAngularVelocity({0, 0, 0});
        return PlaceBullet();
    }
    next.rotation = glm::normalize(next.rotation);
    place.pose = next;
    Transform& transform = GetTransform();
    transform.SetPosition(next.position);
    transform.SetRotation(next.rotation);
    matrix = transform.Matrix();
    for (Collider* part : parts) part->matrix = part->GetTransform().Matrix();
}
