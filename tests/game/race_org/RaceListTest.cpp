#include "engine/scene/Lifecycle.h"
#include "engine/ui/text/Text.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/races/MVOnboarding.h"
#include "game/race_org/list/RaceCards.h"
#include "game/ui/countdown/TimeUpdateUIText.h"
#include "tests/Pictures.h"
#include "tests/ScreenCheck.h"
#include "tests/game/race_org/RacesTest.h"

class RaceListTest : public RacesTest {
protected:
    RaceListTest() { OpenList(); }

    static Ptr<MVRace> MakeSpecial(const std::string& kind, int startsInMinutes) {
        auto race = MakeRace(kind);
        race->name = "";
        race->special = kind;
        race->DT_raceStartTime = Backend().GetCurrentTime() + TimeSpan::FromMinutes(startsInMinutes);
        return race;
    }
    void Leave(double seconds = 70) {
        Lifecycle::TellAll(&Component::OnFocus, false);
        Pass(seconds);
    }
    static void ComeBack() { Lifecycle::TellAll(&Component::OnFocus, true); }
};

TEST_F(RaceListTest, ACardsStateDecidesWhatAPressDoes) {
    using enum RaceTokenButton::State;
    struct Case {
        RaceTokenButton::State state;
        std::function<void(MVRace&)> change;
        const char* message; // none: the race opens
    } cases[] = {
        {Open,
         [](MVRace& race) {
             race.track_variant = TrackVariant::Night;
             race.excl_prime_tag = {"SPORT"};
             race.excl_secon_tags = {"VETERAN"};
             race.excl_unikey = {"apexa"};
             for (auto& rival : race.participants) rival->is_fb_friend = true;
             race.AddSinglePlayerParticipant(29, OwnCar());
             race.participants[0]->reward->toolbox_id = 2;
         },
         nullptr},
        {NoCar, [](MVRace& race) { race.unikey = {"zenithra", "longhaul"}; }, nullptr},
        {Locked, [](MVRace& race) { race.isLocked = true; }, "ONE THING AT A TIME"},
        {UpdateNeeded,
         [](MVRace& race) {
             race.min_build_version = 1000000;
             race.AddSinglePlayerParticipant(99, OwnCar());
         },
         "UPDATE"},
        {Closing,
         [](MVRace& race) { race.DT_raceEndTime = race.DT_raceStartTime + TimeSpan::FromMinutes(59); },
         "RACE IS CLOSING"},
        {Closed, [](MVRace& race) { race.is_closed = race.isLocked = true; }, nullptr},
    };
    std::vector<Ptr<MVRace>> races;
    for (auto& each : cases) each.change(*races.emplace_back(MakeRace(std::to_string(races.size()))));
    MVManagers::Settings()->race.max_races_in_list = 6;
    Show(races);
    SavePicture("race_cards");
    List().SetEnabled(false); // or it would notice the race that has ended, and fetch the backend's
    for (size_t i = 0; i < std::size(cases); ++i) {
        SCOPED_TRACE(i);
        Show({races[i]});
        EXPECT_EQ(FindCutTexts(*Cards().at(0)->object), "");
        EXPECT_EQ(Cards().at(0)->GetState(), cases[i].state);
        Press(*Cards().at(0));
        EXPECT_EQ(RaceScreen() != nullptr, !cases[i].message);
        if (cases[i].message) EXPECT_EQ(CloseMessage(), cases[i].message);
        Hit(cases[i].message ? Key::Space : Key::Escape);
    }
}

TEST_F(RaceListTest, ARacesClockBlinksBeforeItsEnd) {
    for (int minutes : {30, 8}) {
        auto race = MakeRace("a");
        race->DT_raceEndTime = Backend().GetCurrentTime() + TimeSpan::FromMinutes(minutes);
        Show({race});
        Text& clock =
            *Cards().at(0)->object->GetInChildren<TimeUpdateUIText>()->object->GetInChildren<Text>();
        Color before = clock.GetColor();
        Pass(0.2);
        EXPECT_EQ(clock.GetColor() != before, minutes < 10);
    }
}

TEST_F(RaceListTest, HiddenCardsMoveUpWhenOneGoes) {
    Show({MakeRace("a"), MakeRace("b"), MakeRace("c"), MakeRace("d"), MakeRace("e")});
    EXPECT_EQ(ShownRaces(), "a b c ");
    List().DeleteRace("b");
    EXPECT_EQ(ShownRaces(), "a c d ");
}

TEST_F(RaceListTest, ACardMakesRoomForTheHintAboveIt) {
    auto driven = MakeRace("a");
    driven->AddSinglePlayerParticipant(29, OwnCar());
    Show({driven, MakeRace("b")});
    auto height = [](const Object& thing, float y) { return thing.transform.PointToWorld(Vec3(0, y, 0)).y; };
    auto topOfSecond = [&] {
        return height(*Cards()[1]->object, Cards()[1]->object->GetRect().GetRect().Max().y);
    };
    TooltipsHandler::HideTooltips();
    Pass(0.2);
    float usual = topOfSecond();
    MVOnboarding::ResetOnboardingTooltips();
    Object::FindAnywhere("Races")->Get<RaceCards>()->ShowRaceTimePopup();
    Pass(1);
    Object& bubble = *Object::FindAnywhere("Bubble");
    EXPECT_GT(height(bubble, bubble.GetRect().GetRect().min.y), topOfSecond());
    TooltipsHandler::HideTooltips();
    Pass(0.2);
    EXPECT_EQ(topOfSecond(), usual);
}

TEST_F(RaceListTest, TheClockIsExplainedAtTheFirstRaceThatWasDriven) {
    using enum MVOnboarding::PostOnboardingTooltips;
    MVOnboarding::ResetOnboardingTooltips();
    Show({MakeRace("a")});
    Pass(1);
    EXPECT_FALSE(MVOnboarding::HasShownPostTooltip(RACETIMES));
    auto driven = MakeRace("b");
    driven->AddSinglePlayerParticipant(29, OwnCar());
    Show({driven});
    Pass(1);
    EXPECT_TRUE(MVOnboarding::HasShownPostTooltip(RACETIMES));
    EXPECT_TRUE(TooltipsHandler::IsShowingTooltip());
}

TEST_F(RaceListTest, TheBannerTellsOfSpecialRaces) {
    Show({MakeSpecial("flash", -1)});
    EXPECT_EQ(ShownRaces(), "");
    EXPECT_EQ(TextsOf("NextSpecial"), "Special races from level 3|");
    MVManagers::Settings()->race.special_race_min_player_level = 0;
    Show({});
    EXPECT_EQ(TextsOf("NextSpecial"), "No special race right now|");
    Show({MakeSpecial("flash", 91), MakeSpecial("monster", 900)});
    EXPECT_EQ(ShownRaces(), "");
    EXPECT_TRUE(TextsOf("NextSpecial").starts_with("Next special race in|1h 3"));
    Show({MakeRace("a"), MakeRace("b"), MakeRace("c"), MakeSpecial("monster", -1), MakeSpecial("flash", -1)});
    EXPECT_EQ(ShownRaces(), "a b c monster ");
    EXPECT_EQ(TextsOf("NextSpecial"), "");
    EXPECT_TRUE(Object::FindAnywhere("monster"));
    SavePicture("race_list_special");
    Show({MakeSpecial("flash", 1)});
    Pass(61);
    EXPECT_EQ(ShownRaces(), "flash ") << "the countdown has run out";
}

TEST_F(RaceListTest, EachReasonLeadsToOneRequest) {
    std::pair<const char*, std::function<void()>> reasons[] = {
        {"a race's end",
         [] { Backend().races->currentPlayerRaceList.at(0)->DT_raceEndTime = Backend().GetCurrentTime(); }},
        {"a glance at another window",
         [this] {
             Leave(1);
             ComeBack();
         }},
        {"a pause",
         [this] {
             Leave();
             ComeBack();
         }},
        {"a pause under a message",
         [this] {
             RaceTokenButton::ShowRaceClosing();
             Pass(1);
             ComeBack();
             ComeBack();
         }},
        {"a reconnect",
         [this] {
             Switches::Run("offline");
             Pass(8);
             Switches::Run("online");
         }},
        {"two pauses without a connection",
         [this] {
             Switches::Run("offline");
             Pass(2);
             ComeBack();
             ComeBack();
             Pass(8);
             Switches::Run("online");
         }},
        {"a new race", [] { Switches::Run("push race_opened New! Go! race/new"); }},
    };
    for (auto& [name, happen] : reasons) {
        int before = Requests("LogEventRequest_racelist_get");
        happen();
        Pass(20);
        EXPECT_EQ(Requests("LogEventRequest_racelist_get"), before + 1) << name;
        EXPECT_EQ(Cards().size(), 3u) << name;
        EXPECT_EQ(&Cards().at(0)->Race(), &*Backend().races->currentPlayerRaceList.at(0)) << name;
    }
}

TEST_F(RaceListTest, AGlanceAtAnotherWindowDisturbsNothing) {
    Press(*Cards().at(0));
    RaceScreen()->ChangeScreen(int(Page::TIMES));
    RaceTokenButton::ShowRaceClosing();
    Pass(1);
    Leave(2);
    ComeBack();
    Pass(2);
    EXPECT_TRUE(MVMessage::IsShowingMessage());
    ASSERT_TRUE(RaceScreen());
    EXPECT_EQ(RaceScreen()->CurrentScreen(), Page::TIMES);
}

TEST_F(RaceListTest, ALostListIsAskedForAgain) {
    Leave();
    Switches::Run("lose 1");
    ComeBack();
    Pass(5);
    EXPECT_EQ(ShownRaces(), "");
    EXPECT_TRUE(WaitUntil([] { return !Cards().empty(); }, 20));
}

TEST_F(RaceListTest, OtherScenesCanHaveARaceOpenedOnAPage) {
    MVRaceList::showRaceIDOnEnable = Cards().at(1)->Race().gsID();
    MVRaceList::showRaceScreenOnEnable = int(Page::TIMES);
    OpenList();
    ASSERT_TRUE(RaceScreen());
    EXPECT_EQ(RaceScreen()->CurrentScreen(), Page::TIMES);
    EXPECT_EQ(MVRaceList::showRaceIDOnEnable, "");
    Leave();
    ComeBack();
    Pass(2);
    EXPECT_FALSE(RaceScreen()) << "a long pause leads back to the list";

    MVRaceList::showRaceIDOnEnable = "gone";
    OpenList();
    EXPECT_FALSE(RaceScreen());
    EXPECT_EQ(Cards().size(), 3u);
}
