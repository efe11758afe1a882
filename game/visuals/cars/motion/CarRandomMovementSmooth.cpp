#include "game/visuals/cars/motion/CarRandomMovementSmooth.h"
#include "engine/core/math/Random.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"

REGISTER_COMPONENT(CarRandomMovementSmooth);

static float Eased(float share) { return share * share / (2 * (share * share - share) + 1); }
static float Within(float most) { return Random::Range(-most, most); }

void CarRandomMovementSmooth::OnStarted() {
    _startPos = objectToMove->transform.LocalPosition();
    _startRot = objectToMove->transform.LocalEuler();
    Start(BobIE());
}

Routine CarRandomMovementSmooth::BobIE() {
    float lastY = 0;
    Vec3 lastTilt(0);
    while (true) {
        float newY = Within(yOffset), duration = Random::Range(cycleLength / 2, cycleLength);
        Vec3 newTilt(Within(pitchOffset), 0, Within(rollOffset));
        for (float time = 0; time <= duration; time += Clock::FrameTime()) {
            float share = Eased(time / duration);
            objectToMove->transform.SetLocalPosition(_startPos + Up * Lerp(lastY, newY, share));
            objectToMove->transform.SetLocalEuler(_startRot + Lerp(lastTilt, newTilt, share));
            co_await NextFrame{};
        }
        lastY = newY;
        lastTilt = newTilt;
        co_await NextFrame{};
    }
}
