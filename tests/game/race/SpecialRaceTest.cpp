#include "game/data/cars/Car.h"
#include "game/data/cars/CarAssets.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/race/SpecialRaceBase.h"
#include "game/race/ghost/DizivUzerReplay.h"
#include "tests/game/track/OnTrackTest.h"
#include <algorithm>

namespace {

// Notes each hook when it is first called.
struct WatchedRace : SpecialRaceBase {
    void Instantiate(DizivUzerController& controller, CarController& car) override {
        SpecialRaceBase::Instantiate(controller, car);
        Note("Instantiate");
    }
    void OnReset() override { Note("Reset"); }
    void OnUpdateCar(CarController&) override { Note("UpdateCar"); }
    void OnStartCountDown() override { Note("CountDown"); }
    void OnRaceStart() override { Note("Start"); }
    void OnSpawnGhost(Car3DModel&) override { hasGhost = true; }
    void AttatchToCar3DModel(Car3DModel&, const Transform*, float) override { ++shownCars; }
    bool GetSpecialPositionAndForward() const override { return true; }

    void Note(const std::string& hook) {
        if (std::ranges::find(hooks, hook) == hooks.end()) hooks.push_back(hook);
    }

    std::vector<std::string> hooks;
    bool hasGhost = false;
    int shownCars = 0;
};
REGISTER_COMPONENT(WatchedRace, SpecialRaceBase);

}

using SpecialRaceTest = OnTrackTest;

TEST_F(SpecialRaceTest, ItHearsOfEachMomentOfTheRaceAndIsRecorded) {
    auto kind = MakeAsset<CarSpecialRace>();
    kind->specialKey = "watched";
    kind->specialRaceBase.name = "../../tests/game/track/watched";
    MVManagers::instance->mvCarhandler->specialRaces.push_back(kind);
    auto ghost = Make<MVRace::Participant>();
    ghost->player_id = "ghostPlayer";
    ghost->ghost_file_name = "onboardingGhost2.json";
    ghost->time = 25.51f;
    ghost->car = Make<CarData>();
    ghost->car->UniqueCarKey = "overland";
    auto& race = DizivUzerController::currentRace = Make<MVRace>();
    race->SetGsID("onboardingRace2");
    race->track_key = "city0";
    race->special = "watched";
    race->participants = {ghost};
    Open("city0");

    auto& special = dynamic_cast<WatchedRace&>(*Race().currentLevelObj->currentExtraRace);
    using Hooks = std::vector<std::string>;
    EXPECT_EQ(special.hooks, (Hooks{"Instantiate", "Reset", "UpdateCar"}));
    EXPECT_EQ(special.carController.Get(), &Car());
    EXPECT_GT(special.shownCars, 0);
    Press();
    Pass(1);
    EXPECT_EQ(special.hooks.back(), "CountDown");
    Pass(3);
    EXPECT_EQ(special.hooks.back(), "Start");
    EXPECT_TRUE(special.hasGhost);
    const Replay& run = *DizivUzerReplay::PlayerRecording();
    EXPECT_GT(run.SampleCount(), 5u);
    EXPECT_EQ(run.specialPositionList.size(), run.SampleCount());
}
