/*
 * Counts the calls of the countdown and lights that many red lamps, until the race's inCountDown
 * ends and green takes over.
 */
#include "game/race/props/StartLights.h"
#include "engine/scene/Object.h"
#include "game/race/DizivUzerController.h"

REGISTER_COMPONENT(StartLights);

void StartLights::OnStarted() {
    // Calls with 3, 2 and 1 light one, two and three lamps; a 0 clears the count for the next
    // countdown.
    if (auto& race = DizivUzerController::instance)
        race->onCountDown.Add(this, [this](int count) { counted = count > 0 ? counted + 1 : 0; });
}

// Test drives start without a countdown.
void StartLights::OnUpdate() {
    auto& race = DizivUzerController::instance;
    bool isGo = race && !race->inCountDown;
    greenLamps->SetActive(isGo);
    for (size_t i = 0; i < redLamps.size(); ++i) redLamps[i]->SetActive(!isGo && i < counted);
}
