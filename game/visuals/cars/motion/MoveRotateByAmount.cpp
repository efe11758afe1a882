#include "game/visuals/cars/motion/MoveRotateByAmount.h"
#include "engine/scene/Object.h"

REGISTER_COMPONENT(MoveRotateByAmount);

void MoveRotateByAmount::SetTransforms(Object* moveBy, Object* rotateBy) {
    moveByTransform = moveBy;
    rotateByTransform = rotateBy;
}

void MoveRotateByAmount::OnCreated() { positionOffset = GetTransform().LocalPosition(); }

void MoveRotateByAmount::OnLateUpdate() {
    Transform& place = GetTransform();
    if (rotateByTransform)
        place.SetRotation(rotateByTransform->transform.Rotation());
    else
        place.SetLocalRotation(place.LocalRotation() * Euler(rotateAmount));
    if (moveByTransform)
        place.SetLocalPosition(positionOffset + moveByTransform->transform.LocalPosition());
    else if (moveAmount != Vec3(0))
        place.SetPosition(place.Position() + place.DirectionToWorld(moveAmount));
}
