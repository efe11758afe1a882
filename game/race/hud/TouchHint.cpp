/*
 * Shows a hint once the car has been slow without accelerating for more than 1.5 seconds on end,
 * and hides the speedometer meanwhile.
 */
#include "game/race/hud/TouchHint.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "game/race/DizivUzerController.h"
#include "game/race/car/CarController.h"

REGISTER_COMPONENT(TouchHint);

static constexpr float Patience = 1.5f;
static constexpr float WalkingPace = 10; // miles an hour

void TouchHint::OnUpdate() {
    const DizivUzerController& race = *dizivUzerController;
    bool isIdle = race.IsRaceGoing() && !race.IsPaused() &&
                  race.carController->CurrentSpeed() < WalkingPace &&
                  race.currentCarInputState != DizivUzerController::CarInputState::ACCELERATING;
    // Any break, even a pause, starts the wait again from 0.
    idleTime = isIdle ? idleTime + Clock::FrameTime() : 0;
    hintObj->SetActive(idleTime > Patience);
    speedometer->SetAlpha(hintObj->IsActive() ? 0 : 1);
}
