#include "tools/racer/Trial.h"
#include "engine/core/Error.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scenes.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/races/MVRace.h"
#include "game/race/DizivUzerController.h"
#include "game/race/car/CarController.h"
#include "game/visuals/cars/Car3DModel.h"

static constexpr double FrameTime = 0.02;
static constexpr int FramesToSettle = 50;

Ptr<MVRace> Trial::RaceOn(const std::string& track, int laps, bool reversed, const std::string& special) {
    auto race = Make<MVRace>();
    race->track_key = track;
    race->laps = laps;
    race->reversed = reversed;
    race->special = special;
    return race;
}

Trial::Trial(Ptr<MVRace> race, Ptr<Car> car) {
    using RaceType = DizivUzerController::RaceType;
    DizivUzerController::currentRaceType = race ? RaceType::NORMAL : RaceType::TESTDRIVE;
    DizivUzerController::currentRace = std::move(race);
    DizivUzerController::currentCar = std::move(car);
    Scenes::Load("DizivUzer");
    do Loop::Frame(FrameTime);
    while (Scenes::IsLoading() || !(Race().currentLevelObj || Race().hasTrackFailed));
    if (Race().hasTrackFailed) throw Error("the track cannot be loaded");
    for (int i = 0; i < FramesToSettle; ++i) Loop::Frame(FrameTime);
}

Trial::Trial(Ptr<MVRace> race, const Stats& stats) : Trial(std::move(race), nullptr) {
    CarController& car = *Race().carController;
    car.SetCarStats(stats.topSpeed, stats.acceleration, stats.handling);
    if (stats.model.empty()) return;
    car.carModel->object->Destroy();
    car.SetToCar(Race().CarHandler().Get3DModelRefrence(stats.model), nullptr);
    for (int i = 0; i < FramesToSettle; ++i) Loop::Frame(FrameTime);
}

Trial::~Trial() { DizivUzerController::ResetDizivuzerTracks(); }

DizivUzerController& Trial::Race() { return *DizivUzerController::instance; }

std::optional<float> Trial::Drive(Thumb::Habit habit, double frameTime, double limit) {
    Thumb thumb(std::move(habit));
    for (double end = Clock::RealSeconds() + limit; Race().IsRaceGoing(); Loop::Frame(frameTime)) {
        if (Clock::RealSeconds() > end) return std::nullopt;
        thumb.Move();
    }
    return Race().GetRaceTime();
}
