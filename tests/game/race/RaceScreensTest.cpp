#include "engine/files/Records.h"
#include "engine/render/screen/Screen.h"
#include "engine/scene/Lifecycle.h"
#include "engine/ui/input/Input.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/cars/Car.h"
#include "game/data/races/MVOnboarding.h"
#include "game/data/races/ScriptedRaces.h"
#include "game/progression/toolbox/opening/ToolboxVisualizer.h"
#include "game/race/hud/DizivUzerCarScreen.h"
#include "game/race/hud/ShowRaceFinish.h"
#include "game/race_org/list/MVRaceList.h"
#include "game/race_org/times/ShowRaceParticipant.h"
#include "game/race_org/times/ShowRaceTimes.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/loading/MVSceneloader.h"
#include "tests/ScreenCheck.h"
#include "tests/game/race/RaceDayTest.h"

class RaceScreensTest : public RaceDayTest {
protected:
    static bool IsDriving() { return Race::instance->GetRaceTime() > 2; }
    static bool IsPaused() { return Race::instance && Race::instance->IsPaused(); }

    // One race for each moment, which the disturbance hits; the player then plays on, and must get out well.
    void DisturbAtEachMoment(const std::function<void()>& disturb) {
        std::pair<const char*, Moment> moments[] = {
            {"loading", [] { return true; }},
            {"intro", IsAtStart},
            {"countdown", [] { return TextsOf("Count") == "2|"; }},
            {"driving", IsDriving},
            {"slow motion", [] { return Clock::TimeScale() < 0.5f; }},
            {"finish", HasFinished},
            {"finish list", Shows<ShowRaceFinish>},
            {"times", Shows<ShowRaceTimes>},
            {"car screen", Shows<DizivUzerCarScreen>},
        };
        for (auto& [name, moment] : moments) {
            SCOPED_TRACE(name);
            Enter(ListedRace());
            ASSERT_TRUE(PlayUntil(moment));
            thumb.reset();
            disturb();
            ASSERT_TRUE(PlayUntil(HasLeftRace));
            EXPECT_EQ(Clock::TimeScale(), 1);
            EXPECT_EQ(Clock::StepLength(), 0.02f);
            EXPECT_FALSE(Race::currentRace || Race::currentCar || Race::raceInProgress);
        }
    }

    // Where the race can be paused, nothing goes on until the player says so.
    void WaitAndResume() {
        bool isPaused = IsPaused();
        float time = Race::instance->GetRaceTime();
        std::string count = TextsOf("Count");
        Pass(5);
        if (!isPaused) return;
        EXPECT_NE(TextsOf("Pause"), "");
        EXPECT_EQ(Race::instance->GetRaceTime(), time);
        EXPECT_EQ(TextsOf("Count"), count);
        Hud().Bttn_Unpause();
        EXPECT_EQ(TextsOf("Pause"), "");
    }

    void PressBackKey() {
        Input::PressKey(Key::Escape);
        Input::ReleaseKey(Key::Escape);
        Frames(2);
    }
};

TEST_F(RaceScreensTest, ARaceCanBeLeftAtAnyMoment) {
    DisturbAtEachMoment([this] {
        PressBackKey();
        if (!IsPaused()) { // no button leads out just now, but the game may
            MVSceneloader::instance->ForceLoadScene(SCENES::MVLobby);
            return Race::ResetDizivuzerTracks();
        }
        std::string id = Race::currentRace->gsID();
        Hud().Bttn_LeaveRace();
        Hud().Bttn_LeaveRace();
        EXPECT_EQ(MVRaceList::showRaceIDOnEnable, id);
    });
}

TEST_F(RaceScreensTest, ARaceCanBePausedAtAnyMoment) {
    int pauses = 0;
    DisturbAtEachMoment([&] {
        PressBackKey();
        pauses += IsPaused();
        WaitAndResume();
    });
    EXPECT_EQ(pauses, 3);
}

TEST_F(RaceScreensTest, ARaceWaitsForAPlayerWhoIsAway) {
    int pauses = 0;
    DisturbAtEachMoment([&] {
        Lifecycle::TellAll(&Component::OnFocus, false);
        Lifecycle::TellAll(&Component::OnPaused, true);
        pauses += IsPaused();
        Lifecycle::TellAll(&Component::OnPaused, false);
        Lifecycle::TellAll(&Component::OnFocus, true);
        WaitAndResume();
    });
    EXPECT_EQ(pauses, 3); // from the countdown to the finish
}

TEST_F(RaceScreensTest, TheConnectionMayBeLostAtAnyMoment) {
    DisturbAtEachMoment([this] {
        Switches::Run("offline");
        double end = Clock::RealSeconds() + 12;
        PlayUntil([=] { return Clock::RealSeconds() > end; });
        Switches::Run("online");
        thumb.reset();
        Pass(3);
    });
}

TEST_F(RaceScreensTest, ARaceIsDrivenToItsEndWithoutAConnection) {
    Enter(ListedRace());
    ASSERT_TRUE(PlayUntil(IsDriving));
    Switches::Run("offline");
    EXPECT_TRUE(PlayUntil(Shows<DizivUzerCarScreen>));
    Switches::Run("online");
}

TEST_F(RaceScreensTest, AToolboxFromBeforeTheRaceCanBeEmptiedWhileThatIsPaused) {
    MVMessage& messages = *MVMessage::instance;
    messages.ShowToolbox(Records::FromJson<Toolbox>({{"greens", 7}}), {}, true);
    Pass(1);
    Enter(ListedRace());
    ASSERT_TRUE(WaitUntil(IsAtStart));
    Input::Press(0, Vec2(Screen::Size()) / 2.0f);
    Pass(1);
    Input::Release(0);
    Frames(1);
    EXPECT_FALSE(Race::instance->HasCountdownStarted()) << "the touch is the toolbox's";
    Race::instance->SetPause(true);
    auto tapOn = [&] {
        messages.Bttn_AdvanceToolbox();
        return messages.toolboxVisualizer->Status() == ToolboxVisualizer::ToolboxStatus::SUMMERY;
    };
    EXPECT_TRUE(WaitUntil(tapOn));
    messages.toolboxVisualizer->HideToolbox(true);
    EXPECT_EQ(Clock::TimeScale(), 0);
}

TEST_F(RaceScreensTest, AConnectionThatStaysAwayEndsAPausedRaceToo) {
    Enter(ListedRace());
    ASSERT_TRUE(PlayUntil(IsDriving));
    Hud().Bttn_Pause();
    Switches::Run("offline");
    Pass(30);
    if (IsPaused()) Hud().Bttn_Unpause();
    ASSERT_TRUE(WaitUntil([] { return Scenes::Current() == "MVSignUp" && MVMessage::IsShowingMessage(); }));
    Switches::Run("online");
    Pass(1);
    MVMessage::instance->HideMessageBackBttn();
    EXPECT_TRUE(WaitUntil(IsInLobby));
    EXPECT_EQ(Clock::TimeScale(), 1);
}

TEST_F(RaceScreensTest, ALostWayToTheLevelUpLeavesTheOtherWaysOpen) {
    Enter(ListedRace());
    ASSERT_TRUE(PlayUntil(Shows<DizivUzerCarScreen>));
    Pass(8); // until the XP have been counted
    Switches::Run("lose 1");
    Hud().Bttn_GoToUpgrade();
    Hud().Bttn_Back();
    Pass(31); // until it has timed out
    ASSERT_TRUE(Shows<DizivUzerCarScreen>());
    Hud().Bttn_GoToUpgrade();
    EXPECT_TRUE(WaitUntil([] { return !Race::instance; }, 5));
    EXPECT_EQ(MVRaceList::showRaceScreenOnEnable, 1);

    // Who goes elsewhere from there finds the list of races next time.
    Pass(2);
    MVSceneloader::instance->LoadScene(SCENES::MVLobby);
    ASSERT_TRUE(WaitUntil(IsInLobby));
    EXPECT_EQ(MVRaceList::showRaceScreenOnEnable, 0);
    EXPECT_EQ(MVRaceList::showRaceIDOnEnable, "");
}

TEST_F(RaceScreensTest, TheSpeedometerSpeaksThePlayersUnitAndFollowsTheThumbButNotOntoAButton) {
    Enter(ListedRace());
    ASSERT_TRUE(PlayUntil(IsDriving));
    auto speed = [] { return std::stof(TextsOf("Speed")); };
    float kilometres = speed();
    LocalizationManager::currentDistanceUnit = DistanceUnit::Miles;
    Frames(1);
    EXPECT_NEAR(speed() / kilometres, 0.62, 0.08);
    thumb.reset();
    auto place = [] { return Object::FindAnywhere("Speedometer")->GetRect().AnchoredPosition(); };
    auto touch = [this](Vec2 pixel) {
        Input::Press(0, pixel);
        Frames(3);
        Input::Release(0);
        Frames(3);
    };
    touch({300, 200});
    Vec2 before = place();
    Vec3 button = Object::FindAnywhere("PauseButton")->transform.Position();
    touch(Vec2(button));
    EXPECT_EQ(place(), before);
    touch({400, 200});
    EXPECT_NE(place(), before);
}

TEST_F(RaceScreensTest, NewcomersCannotPause) {
    MVOnboarding::SetCurrentState(MVOnboarding::OnboardingState::FIRSTRACE);
    Enter(ScriptedRaces::MakeFirst());
    ASSERT_TRUE(PlayUntil(IsDriving));
    EXPECT_FALSE(Object::FindAnywhere("PauseButton"));
    Hud().Bttn_Pause();
    EXPECT_FALSE(IsPaused());
}

TEST_F(RaceScreensTest, ThePriceOfARestartFallsDuringThePause) {
    Enter(ListedRace());
    ASSERT_TRUE(PlayUntil(IsDriving));
    Hud().Bttn_Pause();
    EXPECT_NE(TextsOf("RestartRace").find(std::to_string(DizivUzerCarScreen::CooldownPrice())),
              std::string::npos);
    OwnCar()->carData->cooldown = 0;
    Pass(5.1);
    EXPECT_EQ(TextsOf("RestartRace"), "Restart |");
}

TEST_F(RaceScreensTest, AQuickRaceOffersNoRestart) {
    Enter(QuickRace(), Race::RaceType::QUICK);
    ASSERT_TRUE(PlayUntil(IsDriving));
    Hud().Bttn_Pause();
    EXPECT_EQ(TextsOf("RestartRace"), "Restart |") << "without a price";
    Input::Press(0, Vec2(Object::FindAnywhere("RestartRace")->transform.Position()));
    Frames(2);
    Input::Release(0);
    Frames(20);
    EXPECT_TRUE(TooltipsHandler::IsShowingTooltip()) << "says why";
    EXPECT_TRUE(IsPaused());
}

TEST_F(RaceScreensTest, TheLapsAreToldUntilASecondTouch) {
    Ptr<MVRace> race = ScriptedRaces::MakeFirst();
    race->laps = 3;
    auto secondsToCountdown = [&](bool touchesAgain) {
        Enter(race);
        WaitUntil(IsAtStart);
        double start = Clock::RealSeconds();
        Input::Press(0, {300, 700});
        Pass(0.6);
        EXPECT_EQ(TextsOf("Laps"), "3|Laps|");
        if (touchesAgain) {
            Input::Release(0);
            Frames(3);
            Input::Press(0, {300, 700});
        }
        WaitUntil([] { return TextsOf("Count") == "3|"; });
        Input::Release(0);
        return Clock::RealSeconds() - start;
    };
    EXPECT_NEAR(secondsToCountdown(false), 4 / 1.5, 0.15);
    EXPECT_NEAR(secondsToCountdown(true), 0.65 + 1 / 1.5, 0.15);
}

TEST_F(RaceScreensTest, RewardsSpanTheRowsThatEarnThem) {
    Ptr<MVRace> race = ListedRace();
    Enter(race);
    ASSERT_TRUE(WaitUntil(IsAtStart));
    auto& times = *Hud().object->GetInChildren<ShowRaceTimes>(true);
    times.object->SetActive(true);
    race->participants[2]->reward->toolbox_id = 99; // unknown here
    race->participants[3]->reward->toolbox_id = 1;
    race->participants[4]->reward->toolbox_id = 1;
    race->participants[4]->disqualified = true;
    times.SetToRace(race);
    times.PopInPlayers(0);
    Pass(2);
    auto rows = times.object->GetAllInChildren<ShowRaceParticipant>();
    ASSERT_EQ(rows.size(), race->participants.size());
    EXPECT_NE(TextsOf("Entrants").find("-- : -- : --"), std::string::npos);
    EXPECT_EQ(TextsOf("Outlook"), "");
    auto height = [] { return Object::FindAnywhere("Rewards")->Child(1).GetRect().Size().y; };
    EXPECT_EQ(height(), 200);
    rows[0]->ShowCar();
    Pass(0.5);
    EXPECT_EQ(height(), 340);
    float secondRow = rows[1]->GetTransform().Position().y;
    rows.back()->ShowCar();
    Pass(0.5);
    EXPECT_LT(rows[1]->GetTransform().Position().y, secondRow) << "the winner's car covers no row";

    times.SetToRace(Make<MVRace>());
    Pass(0.5);
    EXPECT_TRUE(times.object->GetAllInChildren<ShowRaceParticipant>().empty());
    EXPECT_EQ(TextsOf("Nobody"), "No times yet|");
}

TEST_F(RaceScreensTest, NothingIsCutOffInAnyLanguage) {
    auto look = [this](const char* screen) {
        Pass(2);
        for (auto& [name, language] : NamesOf(Language())) {
            LocalizationManager::currentLanguage = Language(language);
            LocalizationManager::instance->SetLanguage(false);
            Frames(5);
            EXPECT_EQ(FindCutTexts(*Hud().object), "") << screen << " in " << name;
        }
    };
    Enter(ListedRace());
    ASSERT_TRUE(WaitUntil(IsAtStart));
    look("intro");
    ASSERT_TRUE(PlayUntil([] { return Race::instance->GetRaceTime() > 0; }));
    Input::Move(0, {375, 400});
    Frames(1);
    thumb.reset();
    look("standing car");
    EXPECT_NE(TextsOf("Hint"), "");
    Hud().Bttn_Pause();
    look("pause");
    Hud().Bttn_Unpause();
    ASSERT_TRUE(PlayUntil(Shows<ShowRaceFinish>));
    look("finish list");
    Hud().Bttn_Back();
    look("times");
}
