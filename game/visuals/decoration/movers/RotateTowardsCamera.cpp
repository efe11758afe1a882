#include "game/visuals/decoration/movers/RotateTowardsCamera.h"
#include "engine/render/Camera.h"
#include "engine/scene/Object.h"

REGISTER_COMPONENT(RotateTowardsCamera);

void RotateTowardsCamera::OnStarted() { target = Camera::Main(); }

void RotateTowardsCamera::OnUpdate() {
    if (target) GetTransform().SetRotation(LookRotation(target->GetTransform().Position()));
}
