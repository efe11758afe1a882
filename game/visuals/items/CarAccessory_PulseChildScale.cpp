#include "game/visuals/items/CarAccessory_PulseChildScale.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include <cmath>

REGISTER_COMPONENT(CarAccessory_PulseChildScale, BaseCarAccessory);

void CarAccessory_PulseChildScale::OnUpdate() {
    if (!pulseChild) return;
    float growth = float(std::sin(Clock::UnscaledTime() * pulseSpeed)) * pulseAmount;
    pulseChild->transform.SetLocalScale(pulseBaseSize * (1 + growth));
}
