/*
 * Holds an object's place relative to its parent and works out its world matrix only when asked.
 * Local setters mark the object and all below it as stale, and Matrix() rebuilds what it needs
 * through the parents. World setters convert into the parent's space and then use the local ones.
 */
#include "engine/scene/Transform.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/StepBlend.h"
#include <glm/geometric.hpp>
#include <glm/gtc/matrix_inverse.hpp>

// Scales first, then turns, then moves: with scale 2, no turn and position (1, 0, 0), the point
// (1, 0, 0) lands on (3, 0, 0).
static Mat4 Compose(const Vec3& position, const Quat& rotation, const Vec3& scale) {
    Mat3 turn = glm::mat3_cast(rotation);
    return Mat4(Vec4(turn[0] * scale.x, 0), Vec4(turn[1] * scale.y, 0), Vec4(turn[2] * scale.z, 0),
                Vec4(position, 1));
}

static const Transform* ParentOf(const Object& object) {
    return object.Parent() ? &object.Parent()->transform : nullptr;
}

// Unlike the setters, this tells neither StepBlend nor the rect.
void Transform::Place(const Vec3& position, const Quat& rotation) {
    localPosition = position;
    localRotation = rotation;
    Invalidate();
}

void Transform::SetLocalPosition(const Vec3& position) {
    if (position == localPosition) return;
    // Told before the change, while the old position can still be read.
    StepBlend::Moving(object);
    localPosition = position;
    if (object.rect) object.rect->LocalPositionWasSet();
    Invalidate();
}

void Transform::SetLocalRotation(const Quat& rotation) {
    if (rotation == localRotation) return;
    StepBlend::Moving(object);
    localRotation = rotation;
    if (object.rect) object.rect->MarkForDrawing();
    Invalidate();
}

void Transform::Reset() {
    SetLocalPosition(Vec3(0));
    SetLocalRotation(NoRotation);
}

void Transform::SetLocalScale(const Vec3& scale) {
    if (scale == localScale) return;
    localScale = scale;
    if (object.rect) object.rect->MarkForDrawing();
    Invalidate();
}

void Transform::Invalidate() {
    // Everything below a stale object is stale already, so repeated moves don't walk the children
    // again.
    if (isStale) return;
    isStale = true;
    for (Object* child : object.Children()) child->transform.Invalidate();
}

const Mat4& Transform::Matrix() const {
    if (isStale) {
        matrix = Compose(localPosition, localRotation, localScale);
        // Asking the parent freshens it too, so no fresh object is left below a stale one.
        if (auto* parent = ParentOf(object)) matrix = parent->Matrix() * matrix;
        isStale = false;
    }
    return matrix;
}

Quat Transform::Rotation() const {
    const Transform* parent = ParentOf(object);
    if (!parent) return localRotation;
    // The parent's matrix may stretch or mirror, which a product of quaternions would miss. So two
    // directions are carried through it and a rotation is built from them.
    Mat3 around(parent->Matrix());
    return LookRotation(around * (localRotation * ::Forward), around * (localRotation * ::Up));
}

Vec3 Transform::Scale() const {
    const Mat4& world = Matrix();
    // Lengths carry no sign: a scale of -2 reads as 2 here.
    return {glm::length(Vec3(world[0])), glm::length(Vec3(world[1])), glm::length(Vec3(world[2]))};
}

void Transform::SetPosition(const Vec3& position) {
    const Transform* parent = ParentOf(object);
    SetLocalPosition(parent ? parent->PointToLocal(position) : position);
}

void Transform::SetRotation(const Quat& rotation) {
    const Transform* parent = ParentOf(object);
    if (!parent) return SetLocalRotation(rotation);
    Mat3 back = glm::inverse(Mat3(parent->Matrix()));
    SetLocalRotation(LookRotation(back * (rotation * ::Forward), back * (rotation * ::Up)));
}

void Transform::LookAt(const Vec3& point, const Vec3& up) {
    SetRotation(LookRotation(point - Position(), up));
}

void Transform::Turn(const Vec3& axis, float degrees) {
    // The new turn stands on the right, so it acts in the object's own space; TurnInWorld puts it
    // on the left. Normalizing keeps rounding errors from piling up over many turns.
    SetLocalRotation(glm::normalize(localRotation * AngleAxis(degrees, axis)));
}

void Transform::TurnInWorld(const Vec3& axis, float degrees) {
    SetRotation(glm::normalize(AngleAxis(degrees, axis) * Rotation()));
}

Vec3 Transform::PointToLocal(const Vec3& point) const {
    return Vec3(glm::affineInverse(Matrix()) * Vec4(point, 1));
}

void Transform::KeepWorldPlace(const Mat4& world, const Quat& rotation) {
    // The setters below return early if a local value is the same under the new parent, so the
    // matrix made with the old one is dropped here first.
    isStale = false;
    Invalidate();
    SetPosition(Vec3(world[3]));
    SetRotation(rotation);
    const Transform* parent = ParentOf(object);
    Mat3 wanted(world);
    if (parent) wanted = glm::inverse(Mat3(parent->Matrix())) * wanted;
    Mat3 turn = glm::mat3_cast(localRotation);
    // Needs the rotation set above. Each axis keeps only what lies along it: axis (1, 0, 0) and
    // wanted column (2, 0.5, 0) give 2, and the 0.5 is lost as shear. A column pointing against
    // its axis gives a negative scale.
    SetLocalScale({glm::dot(turn[0], wanted[0]), glm::dot(turn[1], wanted[1]), glm::dot(turn[2], wanted[2])});
}
