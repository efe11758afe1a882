#include "game/visuals/decoration/helpers/AlignTargetWithReference.h"
#include "engine/core/Log.h"
#include "engine/core/text/Culture.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Object.h"

REGISTER_COMPONENT(AlignTargetWithReference);

void AlignTargetWithReference::AlignObjects() {
    SetRotation();
    SetPosition();
    SetScale();
    SetOffset();
}

void AlignTargetWithReference::SetRotation() {
    target->GetTransform().SetRotation(reference->GetTransform().Rotation());
}

void AlignTargetWithReference::SetPosition() {
    target->GetTransform().SetPosition(reference->GetTransform().Position());
}

void AlignTargetWithReference::SetScale() {
    target->GetTransform().SetLocalScale(1);
    Vec3 scale = reference->WorldBounds().Size(), size = target->WorldBounds().Size();
    for (int axis = 0; axis < 3; ++axis) scale[axis] = size[axis] > 0 ? scale[axis] / size[axis] : 1;
    target->GetTransform().SetLocalScale(scale);
}

void AlignTargetWithReference::SetOffset() {
    Vec3 offset = target->WorldBounds().Max() - reference->WorldBounds().Max();
    Log::Plain(FillText("Offset: {0} {1} {2}", offset.x, offset.y, offset.z));
    target->GetTransform().SetPosition(target->GetTransform().Position() - offset);
}
