#include "game/visuals/lights/SequentialLightsController.h"
#include "engine/core/time/Clock.h"
#include "game/data/races/CurrentRace.h"
#include "game/visuals/lights/LightGlow.h"

REGISTER_COMPONENT(SequentialLightsController);

void SequentialLightsController::OnStarted() {
    if (overrideThisController) {
        auto& others = overrideThisController->lights;
        lights.insert(lights.end(), others.begin(), others.end());
        overrideThisController->SetEnabled(false);
    }
    const CurrentRace* race = CurrentRace::instance;
    if (shouldFlipOnReversedRun && race && race->IsReversedRun()) isReversed = !isReversed;
}

int SequentialLightsController::Next(int index, int steps) const {
    int count = int(lights.size()), next = isReversed ? index - steps : index + steps;
    return (next % count + count) % count;
}

void SequentialLightsController::Switch(bool on) {
    auto set = [&](int index) {
        auto& light = lights.at(size_t(index));
        if (light) on ? light->TurnOn() : light->TurnOff();
    };
    set(currentIndex);
    for (int offset : multipleLightsOffset) set(Next(currentIndex + offset, step));
}

void SequentialLightsController::OnUpdate() {
    currentTime += Clock::FrameTime();
    if (lights.empty() || currentTime - lastTime <= timeBetweenTurnOn) return;
    lastTime = currentTime;
    Switch(false);
    currentIndex = Next(currentIndex, step);
    Switch(true);
}
