#include "engine/core/time/Clock.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/cars/Car.h"
#include "game/race_org/quick/MVQuickRace.h"
#include "game/race_org/quick/QuickRaceReward.h"
#include "game/ui/Cover.h"
#include "game/ui/MVResources.h"
#include "tests/game/race_org/RacesTest.h"

class QuickRaceTest : public RacesTest {
protected:
    QuickRaceTest() { OpenLobby(); }
    void OpenLobby() {
        MVSceneloader::instance->ForceLoadScene(SCENES::MVLobby);
        Pass(6);
    }
    static MVQuickRace& Panel() { return *MVLobby::instance->quickRace; }
    double SecondsUntil(const Moment& moment) {
        double start = Clock::RealSeconds();
        WaitUntil(moment, 10);
        return Clock::RealSeconds() - start;
    }
    static bool IsFound() { return TextsOf("Search").find("Opponent found!") != std::string::npos; }
    static bool Leaves() { return MVSceneloader::instance->IsLoading(); }
};

TEST_F(QuickRaceTest, TheOpponentShowsAfterThreeSecondsAndTheRaceStartsOneLater) {
    Panel().Bttn_QuickRace();
    Panel().Bttn_QuickRace();
    EXPECT_NEAR(SecondsUntil(IsFound), 3, 0.1);
    EXPECT_TRUE(Cover::WantedCounters() == Cover::Counters::HIDE);
    EXPECT_NEAR(SecondsUntil(Leaves), 1, 0.1);
    Pass(3);
    EXPECT_EQ(Requests("LogEventRequest_quickrace_get"), 1);
    EXPECT_EQ(Race::currentRaceType, Race::RaceType::QUICK);
    EXPECT_EQ(MVRaceList::currentRaceTag, Race::currentRace->GetTag()) << "the rival's figures are for it";
    EXPECT_TRUE(OwnCar()->IsOnCooldown());
    EXPECT_FALSE(Cover::WantedCounters() == Cover::Counters::HIDE);
}

TEST_F(QuickRaceTest, WhatACancelledSearchBringsIsDroppedAndTheNextOneWaitsItsTurn) {
    StandIns::Running().backend.toLose = 1;
    Panel().Bttn_QuickRace();
    Pass(1.5);
    Hit(Key::Escape);
    EXPECT_FALSE(Panel().IsLoading());
    Panel().Bttn_QuickRace();
    EXPECT_NEAR(SecondsUntil([] { return Requests("LogEventRequest_quickrace_get") == 2; }), 4, 0.1);
    Panel().Bttn_CancelQuickRace();
    Pass(70);
    EXPECT_TRUE(IsInLobby());
    EXPECT_EQ(CloseMessage(), "") << "nobody waits for the lost one";
}

TEST_F(QuickRaceTest, ARestingCarShowsItsTimeAndRacesOnceItIsPaidFor) {
    auto rest = [&](int seconds) {
        int64_t end = Backend().GetCurrentTime().ToEpoch() + seconds * 1000;
        StandIns::Running().backend.Change(
            [&](Call& call) { call.player["cars"].EditItems()[0]["cooldown"] = end; });
        OwnCar()->carData->cooldown = end;
        OpenLobby();
    };
    rest(9);
    EXPECT_TRUE(Object::FindAnywhere("Rest"));
    Pass(4.5);
    EXPECT_FALSE(Object::FindAnywhere("Rest"));

    rest(120);
    int greens = Player().greens;
    Panel().Bttn_QuickRace();
    Answer(0);
    EXPECT_TRUE(WaitUntil(IsAtStart, 10));
    EXPECT_LT(Player().greens, greens);
}

TEST_F(QuickRaceTest, TheDaysWinsAreTickedAndNothingShowsWhenSwitchedOff) {
    Player().quickrace.dailyQuickRacesWins = 2;
    Panel().SetQuickRaceVisuals();
    std::string ticks;
    for (auto* reward : Panel().object->GetAllInChildren<QuickRaceReward>())
        ticks += reward->object->Find("Won", true) ? "x" : "-";
    EXPECT_EQ(ticks, "xx-");

    MVManagers::Settings()->quickrace.enabled_from_build.reset();
    Panel().Bttn_QuickRace();
    EXPECT_FALSE(Panel().IsLoading());
    OpenLobby();
    EXPECT_FALSE(Panel().object->IsActive());
}
