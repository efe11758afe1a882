#include "game/visuals/decoration/movers/Airplane_propeller.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"

REGISTER_COMPONENT(Airplane_propeller);

void Airplane_propeller::OnUpdate() {
    GetTransform().Turn(Forward, Clock::FrameTime() * Clock::TimeScale() * rotationSpeed);
}
