#include "game/visuals/cars/motion/RotateByAmount2.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"

REGISTER_COMPONENT(RotateByAmount2);

void RotateByAmount2::SetLocalOffset(float y) {
    Vec3 angles = GetTransform().LocalEuler();
    GetTransform().SetLocalEuler({angles.x, y, angles.z});
}

void RotateByAmount2::OnUpdate() {
    float time = _ignoreTimeScale ? Clock::UnscaledFrameTime() : Clock::FrameTime();
    GetTransform().SetLocalRotation(GetTransform().LocalRotation() * Euler(rotateAmount * time * 80.0f));
}
