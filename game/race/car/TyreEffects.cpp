#include "game/race/car/TyreEffects.h"
#include "engine/core/time/Clock.h"
#include "game/race/DizivUzerController.h"
#include "game/race/DizivuzerSound.h"
#include "game/race/car/CarController.h"
#include "game/race/car/CarWheelParticles.h"
#include "game/race/car/WheelSkid.h"

using InputState = DizivUzerController::CarInputState;

void TyreEffects::SetDriftSound(float threshold) {
    float sum = 0;
    for (auto& skid : car.wheelSkit) sum += skid->intensity;
    float level = sum * 0.25f * Clamp01(car.CurrentSpeed() / 20), target = 0.3f;
    if (level > 0.7f) {
        overTime += Clock::FrameTime();
        target += level;
    } else {
        overTime = 0;
    }
    bool isReleased = car.dizivUzerController->currentCarInputState == InputState::NOTACCELERATING;
    driftLerp = Lerp(driftLerp, isReleased ? target : 0, 2 * Clock::FrameTime());
    if (overTime > threshold) car.dizivUzerSound->PlayDrift(car.CurrentRoadType());
    car.dizivUzerSound->SetDrift(driftLerp);
}

void TyreEffects::SetStartSmoke() const {
    const DizivUzerController& race = *car.dizivUzerController;
    bool isPressed = race.currentCarInputState == InputState::ACCELERATING;
    float time = race.GetRaceTime();
    bool isCounting = race.inCountDown, isOver = !race.IsRaceGoing() && DizivUzerController::currentRace;
    for (auto& skid : car.wheelSkit) {
        CarWheelParticles* particles = skid->wheelParticles.Get();
        if (!particles) continue;
        bool isStarting = !isCounting && time < 1.5f;
        if (isStarting || (particles->IsInStartUp() && (isCounting || time >= 2.5f)))
            particles->SetInStartUp(isStarting);
        if (isCounting)
            particles->PlaySmokeParticles(0);
        else if (time < 2.5f)
            particles->PlaySmokeParticles(isPressed ? std::min(2.5f - time, 1.0f) : 0);
        else if (isOver)
            particles->PlaySmokeParticles(0);
    }
}
