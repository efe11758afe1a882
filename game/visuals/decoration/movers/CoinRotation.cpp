#include "game/visuals/decoration/movers/CoinRotation.h"
#include "engine/core/math/Random.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"

REGISTER_COMPONENT(CoinRotation);

void CoinRotation::OnStarted() {
    rotationSpeed = Random::InsideSphere() * Random::Range(40.0f, 50.0f);
    angles = GetTransform().LocalEuler();
}

void CoinRotation::OnUpdate() {
    angles += rotationSpeed * Clock::UnscaledFrameTime();
    GetTransform().SetLocalEuler(angles);
}
