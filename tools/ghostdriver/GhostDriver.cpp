#include "tools/ghostdriver/GhostDriver.h"
#include "engine/core/Clock.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scenes.h"
#include "engine/splines/Spline.h"
#include "engine/ui/input/Input.h"
#include "game/race/DizivUzerController.h"
#include "game/race/car/CarController.h"
#include "game/race/ghost/DizivUzerReplay.h"
#include "tools/racer/Thumb.h"

static constexpr double FrameTime = 1.0 / 50;
static constexpr double LongestLap = 90; // seconds

Ptr<Replay> GhostDriver::Drive(const Ptr<MVRace>& race) {
    DizivUzerController::currentRace = race;
    DizivUzerController::currentRaceType = DizivUzerController::RaceType::NORMAL;
    Scenes::Load("DizivUzer");
    do Loop::Frame(FrameTime);
    while (Scenes::IsLoading() || !DizivUzerController::instance ||
           !DizivUzerController::instance->currentLevelObj);

    const DizivUzerController& controller = *DizivUzerController::instance;
    controller.carController->SetCarStats(stats.topSpeed, stats.acceleration, stats.handling);
    Thumb thumb(trust);
    for (double limit = Clock::RealSeconds() + LongestLap * race->laps;
         controller.IsRaceGoing() || DizivUzerReplay::IsRecording(); Loop::Frame(FrameTime)) {
        if (Clock::RealSeconds() > limit) return nullptr;
        thumb.Move();
    }
    return DizivUzerReplay::PlayerRecording();
}
