#include "game/visuals/cars/motion/RandomCarMovement.h"
#include "engine/core/math/Random.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "game/visuals/cars/Car3DModel.h"
#include <cmath>

REGISTER_COMPONENT(RandomCarMovement);

Transform& RandomCarMovement::Body() { return Get<Car3DModel>()->GetCarBodyRenderer().GetTransform(); }

void RandomCarMovement::SetBodyTilt(float angle) {
    Vec3 angles = Body().LocalEuler();
    Body().SetLocalEuler({angles.x, angles.y, angle});
}

void RandomCarMovement::SetBodyPitch(float angle) {
    Vec3 angles = Body().LocalEuler();
    Body().SetLocalEuler({angle, angles.y, angles.z});
}

void RandomCarMovement::OnEnabled() {
    if (!std::exchange(instantiated, true)) startPosition = Body().LocalPosition();
    Start(BobIE());
}

void RandomCarMovement::OnDisabled() { StopAll(); }

Routine RandomCarMovement::BobIE() {
    float lastY = 0, lastPitch = 0;
    while (true) {
        float newY = Random::Range(0.0f, yOffset), newPitch = Random::Range(-pitchAmount, pitchAmount),
              duration = Random::Range(timeOffset / 2, timeOffset);
        for (float time = 0; time < duration; time += Clock::FrameTime()) {
            Body().SetLocalPosition(startPosition + Vec3(0, Lerp(lastY, newY, time / duration), 0));
            if (pitchChangeOnMovement) SetBodyPitch(Lerp(lastPitch, newPitch, time / duration));
            co_await NextFrame{};
        }
        co_await NextFrame{};
        lastY = newY;
        lastPitch = newPitch;
    }
}

void RandomCarMovement::OnUpdate() {
    if (!simulateWheelsTurning || int64_t(Clock::Time()) % 4 > 1) return;
    auto& wheels = Get<Car3DModel>()->carWheels;
    for (size_t i = 0; i < 2; ++i) {
        Transform& wheel = wheels.at(i)->transform;
        wheel.SetLocalEuler({wheel.LocalEuler().x, float(std::sin(3 * Clock::Time())) * 45, 0});
    }
}
