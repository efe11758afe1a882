#include "tools/ghostdriver/GhostDriver.h"
#include "engine/core/Clock.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scenes.h"
#include "engine/splines/Spline.h"
#include "engine/ui/input/Input.h"
#include "game/race/DizivUzerController.h"
#include "game/race/car/CarController.h"
#include "game/race/ghost/DizivUzerReplay.h"
#include "game/race/track/Course.h"
#include "game/race/track/DizivUzerTrack.h"

static constexpr double FrameTime = 1.0 / 50;
static constexpr double LongestLap = 90, ShortestTouch = 0.3; // seconds
static constexpr float Slowing = 14; // units a second, in each second without a touch

Ptr<Replay> GhostDriver::Drive(const Ptr<MVRace>& race) {
    DizivUzerController::currentRace = race;
    DizivUzerController::currentRaceType = DizivUzerController::RaceType::NORMAL;
    Scenes::Load("DizivUzer");
    do Loop::Frame(FrameTime);
    while (Scenes::IsLoading() || !DizivUzerController::instance ||
           !DizivUzerController::instance->currentLevelObj);

    const DizivUzerController& controller = *DizivUzerController::instance;
    controller.carController->SetCarStats(stats.topSpeed, stats.acceleration, stats.handling);
    Touch(true);
    for (double limit = Clock::RealSeconds() + LongestLap * race->laps;
         controller.IsRaceGoing() || DizivUzerReplay::IsRecording(); Loop::Frame(FrameTime)) {
        if (Clock::RealSeconds() > limit) return nullptr;
        if (!controller.inCountDown && Clock::RealSeconds() > lastChange + ShortestTouch) Touch(!MustLift());
    }
    Touch(false);
    return DizivUzerReplay::PlayerRecording();
}

void GhostDriver::Touch(bool set) {
    if (set == isTouching) return;
    isTouching = set;
    lastChange = Clock::RealSeconds();
    if (set)
        Input::Press(0, {0, 0});
    else
        Input::Release(0);
}

bool GhostDriver::MustLift() const {
    const DizivUzerController& controller = *DizivUzerController::instance;
    const CarController& car = *controller.carController;
    const Course& course = *controller.currentLevelObj->object->GetInChildren<Course>();
    double here = course.Road().Project(car.GetTransform().Position());
    double direction = controller.reverseRun ? -1 : 1;
    float speed = car.CurrentSpeedRaw();
    for (float ahead = 0; ahead < speed / 2; ahead += 2) {
        float bend =
            std::abs(course.CurvatureAt(here + direction * double(ahead) / course.Road().Length() + 1));
        if (speed * speed - 2 * Slowing * ahead > trust / std::max(bend, 0.001f)) return true;
    }
    return false;
}
