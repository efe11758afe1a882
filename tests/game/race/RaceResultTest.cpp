#include "engine/render/gpu/Properties.h"
#include "engine/ui/text/Text3D.h"
#include "game/backend/actions/RaceRequests.h"
#include "game/core/MVTimeHandler.h"
#include "game/data/cars/Car.h"
#include "game/data/races/MVOnboarding.h"
#include "game/data/races/ScriptedRaces.h"
#include "game/race/car/CarController.h"
#include "game/race/ghost/DizivUzerReplay.h"
#include "game/race/hud/DizivUzerCarScreen.h"
#include "game/race/hud/ShowRaceFinish.h"
#include "game/race_org/list/MVRaceList.h"
#include "game/race_org/times/ShowRaceTimes.h"
#include "game/ui/items/AccessoryCard.h"
#include "game/ui/resources/RessourceFlights.h"
#include "tests/Pictures.h"
#include "tests/game/race/RaceDayTest.h"
#include <glm/geometric.hpp>

class RaceResultTest : public RaceDayTest {
protected:
    // The listed race with nobody but the player, who then races against the own recording.
    Ptr<MVRace> RaceAgainstOneself() {
        Ptr<MVRace> race = ListedRace();
        race->participants = {race->participants.at(size_t(race->MyRank()))};
        return race;
    }
    float Finish() {
        EXPECT_TRUE(PlayUntil(HasFinished));
        return Race::instance->GetRaceTime();
    }
    static bool Holds(const std::string& texts, const std::string& text) {
        return texts.find(text) != texts.npos;
    }
    static bool HasGhost() { return Race::instance->raceReplay->GetCar3DModel(); }
};

TEST_F(RaceResultTest, ARunIsRankedAndUploadedAndReplaysWhereItWasDriven) {
    Enter(ListedRace());
    ASSERT_TRUE(PlayUntil([] { return Race::instance->GetRaceTime() > 0; }));
    for (auto obstacle : {ObstacleType::HayBale, ObstacleType::HayBale, ObstacleType::FireHydrant})
        Race::instance->CarHitObstacle(obstacle);
    std::vector<std::pair<float, Vec3>> driven;
    ASSERT_TRUE(PlayUntil([&] {
        if (Race::instance->GetRaceTime() > float(driven.size() + 1))
            driven.emplace_back(Race::instance->GetRaceTime(),
                                Race::instance->carController->GetTransform().Position());
        return HasFinished();
    }));
    EXPECT_TRUE(HasGhost());
    float time = Race::instance->GetRaceTime();
    std::string shown = MVTimeHandler::FormatTime(double(time));
    ASSERT_TRUE(PlayUntil(Shows<ShowRaceTimes>));
    Pass(2);
    EXPECT_TRUE(Holds(TextsOf("Times"), "Robin|" + shown)) << TextsOf("Times");
    EXPECT_TRUE(Holds(TextsOf("OwnCars"), shown));
    EXPECT_TRUE(OwnCar()->IsOnCooldown());
    const Replay& recording = *DizivUzerReplay::PlayerRecording();
    EXPECT_EQ(recording.endTime, time);
    EXPECT_NEAR(float(recording.SampleCount()), time * 25 + 20, 3);
    services.backend.Change([this](Call& call) {
        const Json& hits = *FindBy(services.content.achievements["data"], "Category", "RaceObstacleHit");
        const Json* counted = FindBy(call.player["achievements"], "achievement_id", hits["AchievementId"]);
        EXPECT_EQ(counted ? Whole(*counted, "counter") : 0, 3);
    });

    Enter(RaceAgainstOneself());
    for (auto& [when, where] : driven) {
        ASSERT_TRUE(PlayUntil([&] { return Race::instance->GetRaceTime() >= when; }));
        EXPECT_LT(glm::distance(Object::FindAnywhere("Ghost")->transform.Position(), where), 1.2f) << when;
    }
    EXPECT_TRUE(HasGhost());
    EXPECT_LE(Properties::Global().GetFloat("_Opacity"), 0) << "it would hide the player's car";
}

TEST_F(RaceResultTest, AnAddressThatComesAfterTheRaceIsForThatRaceAlone) {
    Enter(ListedRace());
    ASSERT_TRUE(PlayUntil([] { return Race::instance->laps.GetCurrentRoundProgress() > 0.9f; }));
    Switches::Run("throttle 12");
    ASSERT_TRUE(PlayUntil(HasLeftRace));
    Pass(15);
    EXPECT_NE(RaceAgainstOneself()->participants[0]->ghost_upload_id, "");

    auto uploads = [] { return MVDebug::LogStringsToJSON(int(MVLogType::CAR)); };
    std::string before = uploads();
    DizivUzerReplay::SetUploadInformation({"NORMAL", "another race", "nowhere"});
    EXPECT_EQ(uploads(), before);
}

TEST_F(RaceResultTest, AGhostThatDoesNotComeHoldsNobodyUp) {
    Enter(ListedRace());
    ASSERT_TRUE(PlayUntil(HasLeftRace));
    std::pair<const char*, std::function<void(MVRace::Participant&)>> cases[] = {
        {"broken", [](auto&) {}},
        {"status 500", [](auto&) {}},
        {"slow 12000", [](auto&) {}},
        {"well", [](auto& entrant) { entrant.ghost_upload_id = "unknown"; }},
    };
    for (auto& [fault, spoil] : cases) {
        Ptr<MVRace> race = RaceAgainstOneself();
        spoil(*race->participants[0]);
        Switches::Run(std::string("web Ghosts ") + fault);
        Enter(race);
        ASSERT_TRUE(WaitUntil(IsAtStart, 11)) << fault;
        ASSERT_TRUE(PlayUntil([] { return Race::instance->GetRaceTime() > 2; })) << fault;
        EXPECT_FALSE(HasGhost()) << fault;
    }
}

TEST_F(RaceResultTest, AGhostIsOnlyTakenFromTheGamesOwnFiles) {
    Ptr<MVRace> race = ScriptedRaces::MakeFirst();
    race->participants[0]->ghost_file_name = "genericGhosts/../onboardingGhost1.json";
    Enter(race);
    ASSERT_TRUE(PlayUntil([] { return Race::instance->GetRaceTime() > 1; }));
    EXPECT_FALSE(HasGhost());
}

TEST_F(RaceResultTest, TheFasterOneEndsOnTopOfTheFinishList) {
    for (float ghostTime : {10.0f, 100.0f}) {
        Ptr<MVRace> race = ScriptedRaces::MakeFirst();
        race->participants[0]->time = ghostTime;
        Enter(race);
        bool hasWon = Finish() < ghostTime;
        EXPECT_EQ(TextsOf("BestName"), hasWon ? "Robin|" : "Gert Gear|");
        Pass(3);
        std::string rows = TextsOf("Rows");
        EXPECT_EQ(rows.find("Robin") < rows.find("Gert Gear"), hasWon) << rows;
        EXPECT_EQ(TextsOf("Won"), hasWon ? "You win!|" : "");
        EXPECT_TRUE(Holds(TextsOf("Gap"), hasWon ? "ahead" : "behind"));
        EXPECT_FALSE(OwnCar()->IsOnCooldown());
    }
}

TEST_F(RaceResultTest, BeatingTheGhostIsNoWinWhileOthersAreFaster) {
    Ptr<MVRace> race = ScriptedRaces::MakeFirst();
    race->participants[0]->time = 100;
    auto leader = Make<MVRace::Participant>();
    leader->time = 5;
    leader->press_percent = -1; // so that nobody races its ghost
    race->participants.insert(race->participants.begin(), leader);
    Enter(race);
    Finish();
    Pass(3);
    EXPECT_EQ(TextsOf("Won"), "");
    EXPECT_EQ(TextsOf("Finished"), "Ahead of Gert Gear|");
    leader->disqualified = true;
    Hud().showRaceFinish->MoveAround();
    Pass(1.1);
    EXPECT_EQ(TextsOf("Won"), "You win!|");
}

TEST_F(RaceResultTest, TheSecondScriptedRaceKeepsTheBestTimeAndRestsTheCarFromTheSecondRunOn) {
    MVOnboarding::SetCurrentState(MVOnboarding::OnboardingState::SECONDRACE);
    Ptr<MVRace> race = ScriptedRaces::MakeSecond();
    Enter(race);
    float first = Finish();
    Pass(3);
    EXPECT_EQ(MVOnboarding::GetCurrentState(), MVOnboarding::OnboardingState::DONE);
    EXPECT_EQ(MVOnboarding::PlayerOnboardingTime(), first);
    EXPECT_NEAR((race->DT_raceEndTime - Backend().GetCurrentTime()).TotalMinutes(), 5, 0.1);
    EXPECT_FALSE(OwnCar()->IsOnCooldown());

    Enter(race);
    ASSERT_TRUE(PlayUntil([] { return Race::instance->GetRaceTime() > 1; }));
    thumb.reset();
    Pass(5);
    EXPECT_GT(Finish(), first);
    ASSERT_TRUE(PlayUntil(Shows<ShowRaceTimes>));
    EXPECT_EQ(MVOnboarding::PlayerOnboardingTime(), first);
    EXPECT_TRUE(OwnCar()->IsOnCooldown());
}

TEST_F(RaceResultTest, TheSecondScriptedRaceClosesAnewForWhoHasSignedOutSince) {
    MVOnboarding::SetOnboardingCloseTime(); // which outlives the driven time
    Ptr<MVRace> race = ScriptedRaces::MakeSecond();
    Enter(race);
    Finish();
    EXPECT_NEAR((race->DT_raceEndTime - Backend().GetCurrentTime()).TotalMinutes(), 5, 0.1);
    EXPECT_EQ(MVOnboarding::OnboardingCloseTime(), race->DT_raceEndTime);
}

TEST_F(RaceResultTest, AQuickRaceSkipsTheTimesAndPaysItsPrizeOnce) {
    // Against an opponent who takes all day.
    Ptr<MVRace> race = QuickRace();
    services.backend.Change([](Call& call) { call.player["quickOpponent"]["time"] = 1000; });
    auto wealth = [] { return Player().greens + Player().tools; };
    auto before = wealth();
    Enter(race, Race::RaceType::QUICK);
    ASSERT_TRUE(PlayUntil(Shows<ShowRaceFinish>));
    Hud().Bttn_Back();
    ASSERT_TRUE(Shows<DizivUzerCarScreen>());
    Pass(3);
    EXPECT_TRUE(MVResources::instance->IsCounting());
    EXPECT_EQ(TopMargin::Total(), 0); // there is room for the counters
    Pass(2);
    auto prize = wealth() - before;
    EXPECT_GT(prize, 0);
    EXPECT_EQ(TextsOf("Prize"), "Your prize|");
    SavePicture("quick_race_prize");
    Object& flying = MVResources::instance->flights->GetMoveUpRessourceParent();
    EXPECT_EQ(flying.GetInChildren<AccessoryCard>()->partsText->GetText(), "x" + std::to_string(prize));
    ASSERT_TRUE(PlayUntil(HasLeftRace));
    Backend().playerLoad->UpdatePlayerDetails();
    Pass(2);
    EXPECT_EQ(wealth(), before + prize);
    EXPECT_FALSE(MVRaceList::localTimes);
}

TEST_F(RaceResultTest, ARefusedResultLeadsOutOfTheRace) {
    for (bool isQuick : {false, true}) {
        Ptr<MVRace> race = isQuick ? QuickRace() : ListedRace();
        race->SetGsID("no such race");
        Enter(race, isQuick ? Race::RaceType::QUICK : Race::RaceType::NORMAL);
        Finish();
        ASSERT_TRUE(WaitUntil(HasLeftRace, 3));
        EXPECT_FALSE(Race::currentRace);
        EXPECT_EQ(Messages().size(), isQuick ? 2u : 1u); // one for each
    }
}

TEST_F(RaceResultTest, ARunWaitsForAConnectionAndTheTimesTellOfIt) {
    Enter(ListedRace());
    ASSERT_TRUE(PlayUntil([] { return Race::instance->laps.GetCurrentRoundProgress() > 0.95f; }));
    Switches::Run("offline");
    std::string time = MVTimeHandler::FormatTime(double(Finish()));
    ASSERT_TRUE(PlayUntil(Shows<ShowRaceTimes>));
    EXPECT_TRUE(WaitUntil([] { return TextsOf("Waiting").empty(); }, 12));
    EXPECT_EQ(TextsOf("NotSent"), "Keep the game open until your time is sent.|");
    EXPECT_TRUE(Holds(TextsOf("OwnCars"), time));
    SavePicture("times_waiting");
    Pass(60);
    Switches::Run("online");
    EXPECT_TRUE(WaitUntil([] { return TextsOf("NotSent").empty(); }, 5));
    EXPECT_TRUE(Holds(TextsOf("Times"), time));
}
