#include "engine/audio/AudioSource.h"
#include "engine/render/screen/Window.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/TextParser.h"
#include "engine/ui/widgets/Image.h"
#include "game/backend/actions/CarRequests.h"
#include "game/backend/actions/OnboardingRequests.h"
#include "game/backend/actions/RaceRequests.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/colors/ButtonColor.h"
#include "game/data/colors/ColorHandler.h"
#include "game/data/player/MVXPHandler.h"
#include "game/data/races/MVRace.h"
#include "game/data/races/ScriptedRaces.h"
#include "game/race/DizivUzerController.h"
#include "game/race/hud/DizivUzerCarScreen.h"
#include "game/race/hud/DizivUzerUI.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/buttons/MVButton.h"
#include "game/ui/loading/MVSceneloader.h"
#include "tests/Pictures.h"
#include "tests/ScreenCheck.h"
#include "tests/game/PlayerTest.h"

using Race = DizivUzerController;
using State = MVOnboarding::OnboardingState;

// The race scene with the outside services. Results are sent without driving.
class CarScreenTest : public PlayerTest {
protected:
    static constexpr const char* Type = "ridgerun";
    struct Account {
        int parts = 0, level = 1, cost = 10, tools = 200, greens = 100;
    };

    CarScreenTest() {
        SignIn();
        Backend().onboarding->SetOnboardingCar(0, {}, {});
        Pass(1);
    }
    ~CarScreenTest() override {
        Race::ResetDizivuzerTracks();
        MVOnboarding::SetCurrentState(State::DONE);
        MVOnboarding::onboardingRace_collected = true;
    }

    void StartListedRace(Account account) {
        Backend().onboarding->SkipOnboarding({});
        Pass(0.5);
        services.backend.Change([&](Call& call) {
            call.player["parts_wallet"][Type] = account.parts;
            call.player["tools"] = account.tools;
            call.player["greens"] = account.greens;
            Json& level = call.player["cars"].EditItems()[0]["upgrade_2"];
            level["current_level"] = account.level;
            level["parts_cost"] = account.cost;
        });
        Backend().playerLoad->FallBehind();
        Backend().races->Racelist_Get({}, {}, true);
        Reload();
        Ptr<MVRace> race = Backend().races->currentPlayerRaceList.at(0);
        Backend().races->RaceList_StartParticipate(race->gsID(), CarID());
        Start(race);
    }
    void Start(const Ptr<MVRace>& race) {
        Race::currentRace = race;
        Race::currentCar = MVCarHandler::playerCarlist.at(0);
        Race::currentRaceType = Race::RaceType::NORMAL;
        MVSceneloader::instance->ForceLoadSceneDisableBack(SCENES::DizivUzer);
        ASSERT_TRUE(WaitUntil([] { return !MVSceneloader::instance->IsLoading(); }));
        screen = Race::instance->dizivUzerUI->object->GetInChildren<DizivUzerCarScreen>(true);
    }
    void Finish() {
        screen->NoteFinish();
        if (Race::currentRace->isOnboarding) {
            Backend().onboarding->ParticipateInOnboardingRace(CarID(), false);
            MVOnboarding::AdvanceTheOnboarding(MVOnboarding::GetCurrentState());
        } else {
            RaceRun run{CarID(), 30.0 + Requests("LogEventRequest_racelist_participate_in_race"),
                        0.1,     0.5,
                        "[]",    100};
            Backend().races->RaceList_ParticipateInRace(Race::currentRace->gsID(), run, {}, {});
        }
    }
    void Show() {
        screen->object->SetActive(true);
        screen->SetToCar();
    }
    void FinishAndWatch() {
        Finish();
        Pass(1);
        Show();
        Pass(3);
    }
    void Reload() {
        Backend().playerLoad->UpdatePlayerDetails();
        Pass(1);
    }
    // One of a message's buttons.
    void Answer(int button) {
        Pass(0.6);
        ASSERT_TRUE(MVMessage::IsShowingMessage());
        Object::FindAnywhere("Button" + std::to_string(button))
            ->Get<MVButton>()
            ->OnAnimateUpCompleted.Raise();
        Pass(0.6);
    }
    void Look(const std::string& name) {
        EXPECT_EQ(FindCutTexts(*screen->object), "") << name;
        SavePicture("car_screen_" + name);
    }

    static std::string CarID() { return MVCarHandler::playerCarlist.at(0)->carData->gsID(); }
    static int Starts() { return Requests("LogEventRequest_racelist_start_participate"); }
    int64_t Stored(const char* key) {
        return Whole(services.backend.world.ReadPlayer(Player().player_id), key);
    }
    int64_t StoredParts() {
        return Whole(services.backend.world.ReadPlayer(Player().player_id)["parts_wallet"], Type);
    }
    Object& Part(const char* path) const { return *screen->object->Find(path); }
    std::string Words(const char* path) const { return PlainText(Part(path).Get<Text>()->GetText()); }
    std::string Fraction() const { return Words("CarLevel/Parts/Fraction"); }
    float Ring() const { return Part("CarLevel/Ring/Fill").Get<Image>()->Amount(); }
    bool HasRacedAgain() {
        return WaitUntil([&] { return !screen; }, 4) && Scenes::Current() == "DizivUzer" && Race::currentRace;
    }

    Ref<DizivUzerCarScreen> screen;
};

TEST_F(CarScreenTest, PartsAreCountedUpBeforeTheWaysOnAreOffered) {
    StartListedRace({.parts = 8});
    Finish();
    Show(); // before the answer has come
    auto at = [&, start = Clock::Time()](double time) {
        WaitUntil([&] { return Clock::Time() >= start + time; });
    };
    at(1);
    EXPECT_EQ(Fraction(), "8/10");
    EXPECT_FLOAT_EQ(Ring(), 0.8f);
    at(2.5);
    EXPECT_EQ(Fraction(), "9/10");
    EXPECT_FALSE(Part("Offer").IsActive());
    at(2.9);
    EXPECT_EQ(Fraction(), "10/10");
    EXPECT_EQ(Ring(), 1);
    EXPECT_TRUE(Part("Offer").IsActive());
    EXPECT_FALSE(Part("RaceAgain").IsActive());
    at(3.3);
    EXPECT_TRUE(Part("RaceAgain").IsActive());
    EXPECT_TRUE(TooltipsHandler::IsShowingTooltip());

    Pass(4);
    EXPECT_FALSE(MVXPHandler::HasTempXP());
    EXPECT_EQ(Player().driver_progression->xp, 10);
    EXPECT_EQ(Stored("xp"), 10);
    EXPECT_EQ(Player().GetPartsForCar(Type), 10);
    EXPECT_EQ(StoredParts(), 10);
}

TEST_F(CarScreenTest, TheLevelUpIsOfferedWhenThePartsSuffice) {
    const ColorHandler& colors = *MVManagers::instance->colorHandler;
    struct {
        const char* name;
        Account account;
        const char* fraction;
        AssetPtr<ButtonColor> button;
        bool isAtOnce;
    } cases[] = {{"nearly", {.parts = 97, .cost = 100}, "99/100", nullptr, false},
                 {"full_before", {.parts = 12}, "14/10", colors.buttonColorHighlight, true},
                 {"no_tools", {.parts = 8, .tools = 0}, "10/10", colors.buttonColorOrange, false},
                 {"free", {.cost = 0}, "2/0", colors.buttonColorHighlight, true},
                 {"top", {.parts = 500, .level = 10}, "Top level", nullptr, true}};
    for (auto& expected : cases) {
        SCOPED_TRACE(expected.name);
        StartListedRace(expected.account);
        Finish();
        Show();
        Pass(1.3 / Race::RaceTimeScale);
        EXPECT_EQ(Part("RaceAgain").IsActive(), expected.isAtOnce);
        Pass(2);
        EXPECT_EQ(Fraction(), expected.fraction);
        ASSERT_EQ(Part("Offer").IsActive(), bool(expected.button));
        if (expected.button)
            EXPECT_EQ(Part("Offer/LevelUp/Top").Get<Image>()->GetColor(), expected.button->baseColor);
        Look(expected.name);
    }
}

TEST_F(CarScreenTest, AReloadSinceTheFinishDoublesNothing) {
    StartListedRace({.parts = 3});
    Finish();
    Reload();
    Show();
    EXPECT_EQ(Fraction(), "3/10");
    Pass(2);
    EXPECT_EQ(Fraction(), "5/10");
    EXPECT_EQ(Player().GetPartsForCar(Type), StoredParts());
    screen->object->SetActive(false);
    Frames(1);
    EXPECT_FALSE(Object::FindAnywhere("Showcase")) << "the car's stage goes with the screen";
}

TEST_F(CarScreenTest, ARunThatWasNotCountedBringsNoParts) {
    StartListedRace({.parts = 3});
    screen->NoteFinish();
    Race::instance->dizivUzerUI->SetRaceTimes(Race::currentRace, false);
    Reload();
    Show();
    Pass(2);
    EXPECT_EQ(Fraction(), "3/10");
    EXPECT_EQ(Player().GetPartsForCar(Type), StoredParts());
}

TEST_F(CarScreenTest, TheScriptedRacesBringWhatIsShownWhateverGetsLost) {
    for (State state : {State::STARTUP, State::CHOOSEACAR}) MVOnboarding::AdvanceTheOnboarding(state);
    Start(ScriptedRaces::MakeFirst());
    services.SetOffline(true);
    FinishAndWatch();
    EXPECT_EQ(Fraction(), "1/10");
    EXPECT_TRUE(TooltipsHandler::IsShowingTooltip());
    EXPECT_FALSE(Part("RaceAgain").IsActive());
    services.backend.toLoseAnswer = 2;
    services.SetOffline(false);
    Pass(40);
    EXPECT_EQ(StoredParts(), 1);

    Reload();
    Start(ScriptedRaces::MakeSecond());
    FinishAndWatch();
    EXPECT_EQ(Fraction(), "2/10");
    ASSERT_TRUE(Messages().at(0).toolbox) << "the gift waits until the race is left";
    EXPECT_EQ(StoredParts(), 2 + Messages().at(0).toolbox->car_parts.at(Type));
    EXPECT_FALSE(Part("RaceAgain").IsActive());
}

TEST_F(CarScreenTest, ANewcomerIsNotLedAwayToALevelUp) {
    for (State state : {State::STARTUP, State::CHOOSEACAR}) MVOnboarding::AdvanceTheOnboarding(state);
    Start(ScriptedRaces::MakeFirst());
    Player().OverwritePartsForCar(Type, 9);
    FinishAndWatch();
    EXPECT_EQ(Ring(), 1);
    EXPECT_FALSE(Part("Offer").IsActive());
}

TEST_F(CarScreenTest, GreensBuyAnotherRunOnceNothingStandsInTheWay) {
    services.videos.SetCase(VideoCase::NoneAvailable);
    StartListedRace({});
    FinishAndWatch();
    services.SetOffline(true);
    Pass(2);
    screen->Bttn_RaceAgain();
    EXPECT_FALSE(MVMessage::IsShowingMessage());
    services.SetOffline(false);
    ASSERT_TRUE(WaitUntil([] { return Backend().IsOnlineAndConnected(); }));
    Pass(3);

    screen->Bttn_RaceAgain();
    Answer(1);
    EXPECT_FALSE(HasRacedAgain()) << "not now";

    Player().greens = 3;
    screen->Bttn_RaceAgain();
    Answer(0);
    EXPECT_EQ(Messages().at(0).headline, "NOT ENOUGH");
    Answer(1); // back to the question
    Player().greens = 100;
    Switches::Run("refuse Busy");
    Answer(0);
    Answer(0); // the refusal is told
    EXPECT_FALSE(HasRacedAgain());
    EXPECT_EQ(Stored("greens"), 100);

    screen->Bttn_RaceAgain();
    Ptr<MVRace> listed = Backend().races->GetRace(Race::currentRace->gsID());
    DateTime end = std::exchange(listed->DT_raceEndTime, DateTime()); // it closes during the question
    Answer(0);
    Answer(0); // that is told
    EXPECT_EQ(Stored("greens"), 100);
    listed->DT_raceEndTime = end;

    int price = DizivUzerCarScreen::CooldownPrice();
    screen->Bttn_RaceAgain();
    Answer(0);
    EXPECT_TRUE(HasRacedAgain());
    EXPECT_EQ(Starts(), 2);
    EXPECT_NEAR(Player().greens, 100 - price, 1);
    EXPECT_EQ(Player().greens, Stored("greens"));
}

TEST_F(CarScreenTest, ARunWhosePaymentWasAnsweredLateStartsAndIsPaidOnce) {
    StartListedRace({});
    FinishAndWatch();
    screen->Bttn_RaceAgain();
    Pass(5);
    Switches::Run("lose 1 answers");
    Answer(0);
    int price = DizivUzerCarScreen::CooldownPrice();
    Pass(12);
    EXPECT_TRUE(HasRacedAgain());
    EXPECT_NEAR(Stored("greens"), 100 - price, 1);
}

TEST_F(CarScreenTest, AVideoBuysAnotherRunWhenItIsWatchedToTheEnd) {
    StartListedRace({});
    FinishAndWatch();
    for (VideoCase video : {VideoCase::ClosedEarly, VideoCase::ClosedThenRewarded}) {
        services.videos.SetCase(video);
        screen->Bttn_RaceAgain();
        Answer(1);
        EXPECT_EQ(HasRacedAgain(), video == VideoCase::ClosedThenRewarded);
        EXPECT_FALSE(Object::FindAnywhere("LobbyMusic")->Get<AudioSource>()->IsPlaying());
    }
    EXPECT_EQ(Requests("LogEventRequest_view_ad"), 1);
    EXPECT_EQ(Stored("greens"), 100);
}

TEST_F(CarScreenTest, ARestedCarRacesAgainWithoutAQuestionIfTheRaceIsStillListed) {
    StartListedRace({});
    FinishAndWatch();
    EXPECT_NE(Words("RaceAgain/Top/Label"), "Race again ");
    Race::currentCar->carData->cooldown = 0;
    Pass(5);
    EXPECT_EQ(Words("RaceAgain/Top/Label"), "Race again ");

    auto listed = std::exchange(Backend().races->currentPlayerRaceList, {});
    screen->Bttn_RaceAgain();
    EXPECT_FALSE(HasRacedAgain());
    EXPECT_TRUE(Race::currentRace && Race::currentCar);

    Backend().races->currentPlayerRaceList = listed;
    screen->Bttn_RaceAgain();
    screen->Bttn_RaceAgain();
    EXPECT_TRUE(HasRacedAgain());
    EXPECT_EQ(Starts(), 2);
}

TEST_F(CarScreenTest, ClosedAndQuickRacesCannotBeRacedAgain) {
    StartListedRace({});
    Race::currentRace->DT_raceEndTime = Backend().GetCurrentTime();
    FinishAndWatch();
    EXPECT_FALSE(Part("RaceAgain").IsActive());

    // The race ends while the player is still looking at what it has brought.
    StartListedRace({});
    FinishAndWatch();
    Backend().races->currentPlayerRaceList.at(0)->DT_raceEndTime = Backend().GetCurrentTime();
    Pass(0.1);
    screen->Bttn_RaceAgain();
    EXPECT_EQ(Messages().at(0).buttons.size(), 1u) << "nothing is offered for greens";
    Answer(0);

    StartListedRace({});
    Race::currentRaceType = Race::RaceType::QUICK;
    FinishAndWatch();
    EXPECT_FALSE(Part("RaceAgain").IsActive());
    screen->Bttn_RaceAgain();
    EXPECT_FALSE(MVMessage::IsShowingMessage());
}

TEST_F(CarScreenTest, APausedRaceStaysPausedUntilItsRestartIsGranted) {
    StartListedRace({});
    Race::instance->SetPause(true);
    screen->Bttn_RaceAgain();
    Switches::Run("refuse Busy");
    Answer(0);
    Pass(1);
    EXPECT_EQ(Clock::TimeScale(), 0);
    ASSERT_TRUE(MVMessage::IsShowingMessage()) << "the refusal is told";
    Answer(0);
    screen->Bttn_RaceAgain();
    Answer(0);
    EXPECT_TRUE(HasRacedAgain());
    EXPECT_EQ(Clock::TimeScale(), Race::RaceTimeScale);
}

TEST_F(CarScreenTest, NothingIsCutOff) {
    for (auto [language, width] : {std::pair(Language::RU, 750), {Language::DE, 1000}}) {
        Window::OpenOffscreen({width, 1334});
        LocalizationManager::currentLanguage = language;
        LocalizationManager::instance->SetLanguage(false);
        for (int level : {9, 10}) {
            StartListedRace({.parts = 89, .level = level, .cost = 90});
            Finish();
            Pass(1);
            CarData& car = *Race::currentCar->carData;
            if (level == 10) car.UniqueCarKey = language == Language::RU ? "longhaul" : "apexa";
            car.nickname = "Wild Willow";
            MVManagers::Settings()->car_settings.enable_nickname = true;
            Show();
            Pass(2.5);
            Look(std::string(NameOf(language)) + std::to_string(level));
        }
    }
}
