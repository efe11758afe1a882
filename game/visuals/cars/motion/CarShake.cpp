#include "game/visuals/cars/motion/CarShake.h"
#include "engine/core/math/Random.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"

REGISTER_COMPONENT(CarShake);
REGISTER_COMPONENT(CarShake2, CarShake);

void CarShake::OnUpdate() {
    if (shake > 0) GetTransform().SetLocalEuler(Vec3(0, 210, 0) + Random::InsideSphere() * shakeAmount);
    shake = std::max(shake - Clock::FrameTime() * decreaseFactor, 0.0f);
}
