#include "engine/scene/Scenes.h"
#include "engine/ui/input/Input.h"
#include "game/core/storage/LoadHelper.h"
#include "game/data/colors/ColorHandler.h"
#include "game/data/races/MVOnboarding.h"
#include "game/data/races/Track.h"
#include "game/race/car/CarController.h"
#include "game/race/ghost/DizivUzerReplay.h"
#include "game/race/hud/DizivUzerUI.h"
#include "game/race/hud/ShowRaceOpponent.h"
#include "services/StandIns.h"
#include "tests/game/visuals/CarsTest.h"
#include <glm/geometric.hpp>

// A scripted race against the game's own ghost.
class RaceRunTest : public CarsTest {
protected:
    RaceRunTest() {
        Hub().mvCarhandler->object->MakePersistent();
        Object& colors = Assets::Load<Template>("shell/colors")->Instantiate();
        Hub().colorHandler = colors.Get<ColorHandler>();
        colors.MakePersistent();
        auto ghost = Make<MVRace::Participant>();
        ghost->player_id = "ghostPlayer";
        ghost->ghost_file_name = "onboardingGhost1.json";
        ghost->time = 27.41f;
        ghost->car = Make<CarData>();
        ghost->car->UniqueCarKey = "overland";
        auto race = Make<MVRace>();
        race->SetGsID("onboardingRace1");
        race->track_key = "onboard0";
        race->participants = {ghost};
        DizivUzerController::currentRace = race;
        Scenes::Load("DizivUzer");
        while (Scenes::IsLoading() || !Race().currentLevelObj) Frames(1);
        Pass(1);
    }
    ~RaceRunTest() override { DizivUzerController::ResetDizivuzerTracks(); }

    static DizivUzerController& Race() { return *DizivUzerController::instance; }
    static Vec3 Place(const char* object) { return Object::FindAnywhere(object)->transform.Position(); }
    static int Lit(const Car3DModel& car, CarLightType type) {
        int lit = 0;
        for (auto& light : car.GetCarLightsOfType(type))
            lit += light->lightObj && light->lightObj->IsActiveInScene();
        return lit;
    }
};

TEST_F(RaceRunTest, TheRunIsRecordedAndTheGhostDrivesAsItWasRecorded) {
    std::vector<int> counts;
    Race().onCountDown.Add([&](int count) { counts.push_back(Race().inCountDown ? count : -1); });
    Input::Press(0, {300, 300});
    while (!Race().raceReplay->GetCar3DModel()) Frames(1);
    EXPECT_LE(Properties::Global().GetFloat("_Opacity"), 0) << "it would hide the player's car";
    Pass(0.2);
    EXPECT_EQ(counts, (std::vector{3, 2, 1, 0}));
    EXPECT_FALSE(Race().inCountDown);

    auto ghost =
        LoadHelper::CastBytesToObject<Replay>(*Files::ReadBytes("onboardingGhost1.json", Folders::BuiltIn()));
    for (int second = 1; second < 20; second += 3) {
        while (Race().GetRaceTimeUnstopped() < float(second)) Frames(1);
        size_t sample = 0;
        while (ghost->timeStampList[sample] < Race().GetRaceTimeUnstopped()) ++sample;
        EXPECT_LT(glm::distance(Place("Ghost"), ghost->positionList[sample].V3()), 3) << second;
    }

    const Replay& own = *DizivUzerReplay::PlayerRecording();
    EXPECT_GT(own.SampleCount(), 300u);
    EXPECT_EQ(own.timeStampList.size(), own.SampleCount());
    EXPECT_TRUE(own.specialPositionList.empty());
    EXPECT_LT(glm::distance(own.positionList.back().V3(), Race().carController->GetTransform().Position()),
              4);
}

TEST_F(RaceRunTest, AtNightNoLampsFloatWhereTheGhostHasFadedOut) {
    Track::SetCurrentTrackVariant(TrackVariant::Night);
    Input::Press(0, {300, 300});
    while (!Race().raceReplay->GetCar3DModel()) Frames(1);
    Input::Release(0);
    auto lamps = [] { return Lit(*Race().raceReplay->GetCar3DModel(), CarLightType::HEADLIGHT_PRIMARY); };
    Pass(0.5);
    EXPECT_EQ(lamps(), 0);
    Pass(3);
    EXPECT_EQ(lamps(), 2);
    EXPECT_EQ(Lit(*Race().raceReplay->GetCar3DModel(), CarLightType::BREAKLIGHT), 0);
}

TEST_F(RaceRunTest, AGhostAndItsShadowFadeBesideThePlayersCarEvenAfterItsFinish) {
    Input::Press(0, {300, 300});
    while (Race().GetRaceTimeUnstopped() < 32) Frames(1);
    for (bool isNear : {false, true}) {
        Race().carController->GetTransform().SetPosition(Place("Ghost") + Up * (isNear ? 0.0f : 50.0f));
        Frames(2);
        EXPECT_EQ(Properties::Global().GetFloat("_Opacity") > 0, !isNear);
        const Renderer& body = Race().raceReplay->GetCar3DModel()->GetCarBodyRenderer();
        EXPECT_EQ(body.SharedMaterials()[0]->CastsShadow(), !isNear);
    }
}

TEST_F(RaceRunTest, TheIntrosCarsStandOnABlot) {
    Race().dizivUzerUI->showRaceStart->SetOpponent(Race().currentRace->participants[0]);
    Frames(5);
    auto cars = Object::FindAnywhere("Opponent")->GetAllInChildren<Car3DModel>();
    EXPECT_TRUE(cars.back()->object->Find("Shadow"));
}

TEST_F(RaceRunTest, AtNightBrakeLightsShineOnlyWhileTheFingerIsLifted) {
    Track::SetCurrentTrackVariant(TrackVariant::Night);
    auto lamps = [] { return Lit(*Race().carController->carModel, CarLightType::BREAKLIGHT); };
    Input::Press(0, {300, 300});
    Pass(4);
    EXPECT_EQ(lamps(), 0);
    Input::Release(0);
    Pass(0.5);
    EXPECT_EQ(lamps(), 2);
}

TEST_F(RaceRunTest, APausedRaceStandsStill) {
    MVOnboarding::SetCurrentState(MVOnboarding::OnboardingState::DONE); // newcomers cannot pause
    Input::Press(0, {300, 300});
    Pass(5);
    DizivUzerUI& screens = *Race().dizivUzerUI;
    screens.Bttn_Pause();
    Vec3 car = Place("Car"), ghost = Place("Ghost");
    float time = Race().GetRaceTime();
    Pass(3);
    EXPECT_EQ(Place("Car"), car);
    EXPECT_EQ(Place("Ghost"), ghost);
    EXPECT_EQ(Race().GetRaceTime(), time);
    screens.Bttn_Unpause();
    Pass(1);
    EXPECT_NEAR(Race().GetRaceTime(), time + 1, 0.1f);
}
