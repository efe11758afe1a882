#include "engine/files/Preferences.h"
#include "game/backend/actions/RaceRequests.h"
#include "game/data/races/MVOnboarding.h"
#include "game/data/races/MVRace.h"
#include "tests/game/HubTest.h"
#include "tests/game/PlayerTest.h"

using State = MVOnboarding::OnboardingState;
using Tip = MVOnboarding::PostOnboardingTooltips;

class OnboardingTest : public HubTest {
protected:
    OnboardingTest() {
        MVManagers::MyPlayer()->player_id = "me";
        MVManagers::MyPlayer()->driver_progression = Make<PlayerDriverProgressionLevel>();
        MVOnboarding::onboardingRace_collected = false;
        MVOnboarding::SetCurrentState(State::DONE);
    }
    ~OnboardingTest() override {
        MVOnboarding::SetCurrentState(State::DONE);
        MVOnboarding::onboardingRace_collected = true;
    }

    static std::vector<Ptr<MVRace>> Races() { return MVManagers::Backend().races->PlayerRaceList(); }
    static std::vector<Ptr<MVRace>> RacesAnew() {
        MVManagers::Backend().races->onboardingRaceList.clear();
        return Races();
    }
    static DateTime Now() { return MVManagers::Backend().GetCurrentTime(); }
};

TEST_F(OnboardingTest, NamesOfStates) {
    EXPECT_EQ(MVOnboarding::GetIndexFromIdentifier("SECONDRACE"), State::SECONDRACE);
    for (const char* text : {"secondrace", "", "2"})
        EXPECT_EQ(MVOnboarding::GetIndexFromIdentifier(text), State::CHOOSEACAR) << text;
}

TEST_F(OnboardingTest, HintsComeOnceAndOnlyToBeginners) {
    int& level = MVManagers::MyPlayer()->driver_progression->progression.level;
    level = 3;
    MVOnboarding::SetCurrentState(State::SECONDRACE);
    EXPECT_FALSE(MVOnboarding::ShouldShowPostTooltip(Tip::CAMERA));
    MVOnboarding::SetCurrentState(State::DONE);
    EXPECT_TRUE(MVOnboarding::ShouldShowPostTooltip(Tip::CAMERA));
    EXPECT_FALSE(MVOnboarding::ShouldShowPostTooltip(Tip::CAMERA));
    level = 4;
    EXPECT_FALSE(MVOnboarding::ShouldShowPostTooltip(Tip::UPGRADE1));
    level = 3;
    EXPECT_FALSE(MVOnboarding::ShouldShowPostTooltip(Tip::UPGRADE1));
}

TEST_F(OnboardingTest, ScriptedRacesDoNotEndWhileNewcomersAreLed) {
    MVOnboarding::SetCurrentState(State::FIRSTRACE);
    auto races = Races();
    ASSERT_EQ(races.size(), 2u);
    EXPECT_EQ(races[0]->track_key, "onboard0");
    EXPECT_EQ(races[0]->participants.size(), 1u);
    for (auto& race : races) race->DT_raceEndTime = Now() - TimeSpan::FromMinutes(1);
    Races();
    for (auto& race : races) {
        EXPECT_FALSE(race->is_closed);
        EXPECT_GT(race->DT_raceEndTime, Now() + TimeSpan::FromMinutes(19));
    }
    MVOnboarding::SetCurrentState(State::SECONDRACE);
    EXPECT_EQ(RacesAnew().size(), 1u);
}

TEST_F(OnboardingTest, MadeUpEntrantsHaveTheSameTimesOnEachMachine) {
    auto race = Races().at(0), again = RacesAnew().at(0);
    ASSERT_EQ(race->participants.size(), 5u);
    const char* names[] = {"Gert Gear", "Bo Bolt", "Tom Tire", "Wilma Wheel"};
    for (size_t i = 0; i < 4; ++i) {
        auto &entrant = *race->participants[i + 1], &other = *again->participants[i + 1];
        float least = 25.51f + 1.5f * float(i);
        EXPECT_EQ(entrant.player->displayName, names[i]);
        EXPECT_GE(entrant.time, least);
        EXPECT_LT(entrant.time, least + 1);
        EXPECT_EQ(entrant.time, other.time);
        EXPECT_EQ(entrant.car->UniqueCarKey, other.car->UniqueCarKey);
        EXPECT_EQ(entrant.car->color, other.car->color);
        EXPECT_EQ(entrant.car->MaxSpeed, other.car->MaxSpeed);
    }
}

TEST_F(OnboardingTest, TheSecondRaceIsBuiltAgainForItsReward) {
    AddCar("other", "pebble");
    AddCar("first", "sprocket")->carData->onboarding = true;
    MVOnboarding::SetOnboardingCloseTime();
    MVOnboarding::SetPlayerOnboardingTime(24.9f);
    auto open = Races().at(0);
    EXPECT_FALSE(open->is_closed);
    EXPECT_EQ(open->DT_raceEndTime, MVOnboarding::OnboardingCloseTime());

    Preferences::SetText("onboardingRace_closeTime",
                         std::to_string((Now() - TimeSpan::FromMinutes(1)).ticks));
    auto closed = RacesAnew().at(0);
    EXPECT_TRUE(closed->is_closed);
    EXPECT_EQ(closed->MyRank(), 0);
    EXPECT_EQ(closed->participants[0]->time, 24.9f);
    EXPECT_EQ(closed->participants[0]->car_id, "first");
    EXPECT_EQ(closed->MyToolboxID(), 2);

    MVOnboarding::onboardingRace_collected = true;
    EXPECT_TRUE(RacesAnew().empty());
}

TEST_F(OnboardingTest, ASecondRaceWhoseTimeIsLostWaitsToBeDrivenAgain) {
    Preferences::SetText("onboardingRace_closeTime",
                         std::to_string((Now() - TimeSpan::FromMinutes(1)).ticks));
    auto race = Races().at(0);
    EXPECT_FALSE(race->is_closed);
    race->DT_raceEndTime = Now() - TimeSpan::FromMinutes(1);
    EXPECT_FALSE(Races().at(0)->is_closed);
    EXPECT_GT(race->DT_raceEndTime, Now());
}

TEST_F(OnboardingTest, AnUnreadableCloseTimeIsNone) {
    for (const char* text : {"", "soon", "0", "-5", "99999999999999999999999"}) {
        Preferences::SetText("onboardingRace_closeTime", text);
        EXPECT_FALSE(MVOnboarding::OnboardingCloseTime()) << text;
    }
}

class OnboardingStepsTest : public PlayerTest {};

TEST_F(OnboardingStepsTest, AStepIsOnlyMadeFromItsStateAndKeptByTheBackend) {
    SignIn();
    EXPECT_EQ(MVOnboarding::GetCurrentState(), State::STARTUP);
    std::vector<State> told;
    MVOnboarding::OnAdvanceOnboardingState.Replace([&](State state) { told.push_back(state); });
    MVOnboarding::OverwritePostTooltip(Tip::UPGRADE4);
    MVOnboarding::SetPlayerOnboardingTime(24);
    MVOnboarding::AdvanceTheOnboarding(State::STARTUP);
    EXPECT_FALSE(MVOnboarding::HasShownPostTooltip(Tip::UPGRADE4));
    EXPECT_EQ(MVOnboarding::PlayerOnboardingTime(), 0);

    MVOnboarding::AdvanceTheOnboarding(State::CHOOSEACAR);
    for (State from : {State::SECONDRACE, State::FIRSTRACE}) MVOnboarding::AdvanceTheOnboarding(from);
    MVOnboarding::AdvanceTheOnboarding(State::FIRSTRACE);
    EXPECT_EQ(told, (std::vector{State::CHOOSEACAR, State::FIRSTRACE, State::SECONDRACE}));
    MVOnboarding::OnAdvanceOnboardingState.RemoveAll();

    Pass(1);
    MVOnboarding::SetCurrentState(State::DONE);
    Backend().playerLoad->UpdatePlayerDetails();
    Pass(2);
    EXPECT_EQ(MVOnboarding::GetCurrentState(), State::SECONDRACE);
    EXPECT_FALSE(MVOnboarding::onboardingRace_collected);
}
