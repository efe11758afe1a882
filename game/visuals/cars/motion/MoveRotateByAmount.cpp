#include "game/visuals/cars/motion/MoveRotateByAmount.h"
#include "engine/scene/Object.h"

REGISTER_COMPONENT(MoveRotateByAmount);

void MoveRotateByAmount::SetTransforms(Object* moveBy, Object* rotateBy, float newShare) {
    moveByTransform = moveBy;
    rotateByTransform = rotateBy;
    share = newShare;
}

void MoveRotateByAmount::OnCreated() { positionOffset = GetTransform().LocalPosition(); }

// The world rotation of a guide that has turned by only a share of what it has.
static Quat TurnedBy(const Transform& guide, float share) {
    return guide.Rotation() * Slerp(glm::inverse(guide.LocalRotation()), NoRotation, share);
}

void MoveRotateByAmount::OnLateUpdate() {
    Transform& place = GetTransform();
    if (rotateByTransform)
        place.SetRotation(TurnedBy(rotateByTransform->transform, share));
    else
        place.SetLocalRotation(place.LocalRotation() * Euler(rotateAmount));
    if (moveByTransform)
        place.SetLocalPosition(positionOffset + moveByTransform->transform.LocalPosition() * share);
    else if (moveAmount != Vec3(0))
        place.SetPosition(place.Position() + place.DirectionToWorld(moveAmount));
}
