#include "engine/core/math/Random.h"
#include "engine/files/Json.h"
#include "game/backend/actions/OnboardingRequests.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/races/ScriptedRaces.h"
#include "game/data/races/Track.h"
#include "game/race/DizivUzerController.h"
#include "game/track/DizivUzerTrack.h"
#include "game/ui/loading/MVSceneloader.h"
#include "services/StandIns.h"
#include "services/backend/Values.h"
#include "services/backend/rules/racing/Pace.h"
#include "tests/game/PlayerTest.h"
#include "tools/racer/Habits.h"
#include "tools/racer/TimedRun.h"
#include "tools/racer/Trial.h"
#include <climits>

// A newcomer with one of the three cars to choose from.
class StarterCarTest : public PlayerTest, public testing::WithParamInterface<int> {
protected:
    StarterCarTest() {
        SignIn();
        Backend().onboarding->SetOnboardingCar(GetParam(), {}, {});
        Pass(1);
    }
    ~StarterCarTest() override {
        MVOnboarding::SetCurrentState(MVOnboarding::OnboardingState::DONE);
        MVOnboarding::onboardingRace_collected = true;
    }
};

TEST_P(StarterCarTest, BeatsTheScriptedGhostsByALittleWithGoodTimingAlone) {
    for (auto make : {ScriptedRaces::MakeFirst, ScriptedRaces::MakeSecond}) {
        auto time = [&](Thumb::Habit habit) {
            Random::Seed(1); // what is hit flies by chance, and may be in the way
            return Trial(make(), MVCarHandler::playerCarlist.at(0)).Drive(habit, 0.04).value();
        };
        float ghost = make()->participants.at(0)->time, good = time(Habits::Skilled());
        EXPECT_LT(good, ghost);
        EXPECT_GT(good, ghost - 2);
        EXPECT_GT(time(Habits::Stubborn()), ghost + 1);
    }
}
INSTANTIATE_TEST_SUITE_P(Each, StarterCarTest, testing::Range(0, 3));

class TestDriveTest : public PlayerTest {
protected:
    using Race = DizivUzerController;
    ~TestDriveTest() override {
        Race::currentTrackKey = "city0";
        Race::forceReverseRun = false;
    }
    void WaitForTrack() {
        Pass(0.1);
        ASSERT_TRUE(WaitUntil(
            [] { return !MVSceneloader::instance->IsLoading() && Race::instance->currentLevelObj; }));
    }
};

TEST_F(TestDriveTest, GoesRoundTheListedTracksAndTurnsAboutAtARestart) {
    SignIn();
    Race::currentTrackKey = "city0";
    Trial trial(nullptr, nullptr);
    std::string tracks;
    for (int dir : {1, 1, 1, -1, -1}) {
        Race::instance->Bttn_ChangeLevel(dir);
        Pass(3);
        tracks += Race::instance->currentLevelObj->object->name + " ";
    }
    EXPECT_EQ(tracks, "offroad2 sport0 city0 sport0 offroad2 ");

    Vec3 forward = Race::instance->startForward;
    trial.Drive(Habits::Skilled(), 0.04, 8);
    Race::instance->Restart_Bttn();
    EXPECT_EQ(Requests("LogEventRequest_racelist_end_testdrive"), 1) << "only where it was driven";
    WaitForTrack();
    EXPECT_EQ(Race::currentTrackKey, "offroad2");
    EXPECT_EQ(Race::instance->startForward, -forward);
}

TEST_F(TestDriveTest, ARaceOnAnUnknownTrackIsDrivenOnTheFirstOne) {
    SignIn();
    Trial trial(Trial::RaceOn("moon7"), nullptr);
    EXPECT_EQ(Race::currentTrackKey, "city0");
    EXPECT_TRUE(trial.Drive(Habits::Skilled(), 0.1));
}

TEST_F(TestDriveTest, ATrackThatCannotBeLoadedLeadsBackToTheLobby) {
    SignIn();
    ExpectError("there is no file templates/tracks/none.xml");
    auto& track = MVManagers::instance->mvCarhandler->trackVisuals.at(0)->defaultTrackVariant;
    std::string name = std::exchange(track.trackAdressablePath.name, "tracks/none");
    Race::currentTrackKey = MVManagers::instance->mvCarhandler->trackVisuals.at(0)->trackKey;
    MVSceneloader::instance->LoadScene(SCENES::DizivUzer);
    EXPECT_TRUE(WaitUntil(
        [] { return Scenes::Current() == "MVLobby" && !MVSceneloader::instance->IsLoading(); }, 10));
    track.trackAdressablePath.name = name;
}

// The backend's rivals are made by them. After a change of cars or tracks "tools/ghosts all" measures
// them anew.
TEST_F(PlayerTest, CarsTakeTheTimesThatTheBackendExpects) {
    SignIn();
    StandIns::Running().backend.toLose = INT_MAX; // a refused result would lead away from the track
    struct Run {
        const char *race, *car;
        size_t step; // from a new car to one at its top level
    };
    constexpr Run Runs[] = {
        {"race_city_sprint", "pebble", 3}, {"race_city_sprint", "shilver", 2},
        {"race_city_sprint", "voltic", 3}, {"race_city_sprint", "zenithra", 1},
        {"race_gravel", "ridgerun", 3},    {"race_gravel", "sprocket", 3},
        {"race_gravel", "crownfall", 2},   {"race_gravel", "overland", 2},
        {"race_ring", "nightline", 0},     {"race_ring", "apexa", 2},
    };
    const Content content(Folders::BuiltIn());
    for (const Run& run : Runs) {
        const Json& plan = *FindBy(content.races["races"], "name", run.race);
        const Json& times = content.raceTimes[Pace::CourseName(Pace::CourseOf(plan))][run.car];
        int levels = int(content.Setting("car_settings", "max_car_level")) - 1;
        int level = 1 + levels * int(run.step) / int(times.Size() - 1);
        float time = TimedRun(content, plan, run.car, level);
        EXPECT_NEAR(time / times[run.step].Number().value(), 1, 0.02) << run.race << " " << run.car;
    }
}
