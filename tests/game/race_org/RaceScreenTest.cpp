#include "engine/core/Error.h"
#include "engine/ui/widgets/ScrollView.h"
#include "game/core/MVTimeHandler.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/cars/CarAssets.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/races/Track.h"
#include "game/race_org/screen/RaceEntry.h"
#include "game/race_org/screen/TrackLogo.h"
#include "game/race_org/times/ShowRaceParticipant.h"
#include "game/visuals/cars/Car3DModel.h"
#include "services/backend/Call.h"
#include "services/backend/rules/racing/Races.h"
#include "tests/Pictures.h"
#include "tests/game/race_org/RacesTest.h"
#include <algorithm>

class RaceScreenTest : public RacesTest {
protected:
    RaceScreenTest() { OpenList(); }

    void Open(const Ptr<MVRace>& race) {
        Show({race});
        Press(*Cards().at(0));
    }
    void OpenListed(const std::string& name) {
        for (auto* card : Cards())
            if (card->Race().name == name) return Press(*card);
        throw Error(name + " is not open");
    }
    void ChooseOwnCar() { RaceScreen()->Get<RaceEntry>()->OnSelectCar(OwnCar()->carData->gsID()); }
    void RestOwnCar() {
        Backend().races->RaceList_StartParticipate(Cards().at(0)->Race().gsID(), OwnCar()->carData->gsID());
        Pass(1);
    }

    // From the top of the screen down: place, name, and the time where it is shown.
    static std::vector<std::string> Ranking() {
        auto rows = Object::FindAnywhere("Ranking")->GetAllInChildren<ShowRaceParticipant>();
        std::ranges::sort(rows, {}, [](auto* row) { return -row->GetTransform().Position().y; });
        std::vector<std::string> lines;
        for (auto* row : rows) {
            row->object->name = "Read";
            lines.push_back(TextsOf("Read"));
            row->object->name = "";
        }
        return lines;
    }
    // What the backend has paid so far is what the counters must come to.
    int64_t PaidTools() {
        int64_t tools = 0;
        services.backend.Change([&](Call& call) { tools = *call.player["tools"].Int64(); });
        return tools;
    }
};

TEST_F(RaceScreenTest, SwipesAndTheBackKeyTurnThePages) {
    Open(MakeRace("a"));
    std::pair<Key, Page> steps[] = {{Key::Left, Page::TIMES},        {Key::Left, Page::TIMES},
                                    {Key::Right, Page::INFORMATION}, {Key::Right, Page::CARLIST},
                                    {Key::Right, Page::CARLIST},     {Key::Escape, Page::INFORMATION}};
    for (auto [key, page] : steps) {
        Hit(key);
        EXPECT_EQ(RaceScreen()->CurrentScreen(), page);
    }
    Hit(Key::Escape);
    EXPECT_FALSE(RaceScreen());
    EXPECT_EQ(Scenes::Current(), "MVRaces");
}

TEST_F(RaceScreenTest, ThePageFollowsWhatOthersDrive) {
    Open(MakeRace("a"));
    Pass(1);
    SavePicture("race_before");
    for (bool isAhead : {false, true}) {
        auto race = MakeRace("a", 4);
        if (isAhead) race->participants[0]->time = 21;
        Backend().races->currentPlayerRaceList = {race};
        Backend().races->onRacesLoaded.Raise();
        Frames(2);
        SavePicture("race_during");
        Pass(1);
        EXPECT_EQ(TextsOf("Drivers").find("4") != std::string::npos, true);
        EXPECT_EQ(TextsOf("Tag0").find("00:21") != std::string::npos, isAhead) << TextsOf("Tag0");
    }
    SavePicture("race_after");
}

TEST_F(RaceScreenTest, ARaceComesInOnItsOwnStageWhateverTheLastOneHears) {
    auto night = MakeRace("night");
    night->track_variant = TrackVariant::Night;
    Show({MakeRace("a"), night});
    Press(*Cards().at(0));
    Hit(Key::Escape);
    Pass(1);
    List().ShowRace("night", false, false);
    auto newer = MakeRace("a");
    newer->participants[0]->time = 21;
    auto newerNight = MakeRace("night");
    newerNight->track_variant = TrackVariant::Night;
    newerNight->participants[0]->time = 22;
    Backend().races->currentPlayerRaceList = {newer, newerNight};
    Backend().races->onRacesLoaded.Raise();
    Pass(1);
    EXPECT_EQ(Track::currentTrackVariant, TrackVariant::Night);
    EXPECT_NE(TextsOf("Tag0").find("00:22"), std::string::npos) << TextsOf("Tag0");
}

TEST_F(RaceScreenTest, TheLowestRivalUnfoldsIntoView) {
    OpenListed("race_city_sprint");
    Hit(Key::Left);
    Pass(2);
    auto rows = RaceScreen()->object->GetAllInChildren<ShowRaceParticipant>();
    auto& lowest =
        **std::ranges::min_element(rows, {}, [](auto* row) { return row->GetTransform().Position().y; });
    lowest.ShowCar();
    Pass(1);
    EXPECT_LT(lowest.object->GetInParents<ScrollView>()->NormalizedPosition().y, 0.2f);
}

TEST_F(RaceScreenTest, EveryTrackAndEverySpecialRaceHasItsStage) {
    auto look = [this](const Ptr<MVRace>& race, const std::string& name) {
        Open(race);
        Pass(2.5);
        EXPECT_EQ(Track::currentTrackVariant, race->GetTrackVariant()) << name;
        EXPECT_NE(TextsOf("Tag1"), "") << name;
        SavePicture("race_stage_" + name);
        Hit(Key::Escape);
        EXPECT_EQ(Track::currentTrackVariant, TrackVariant::Normal);
    };
    const MVCarHandler& handler = *MVManagers::instance->mvCarhandler;
    for (auto& track : handler.trackVisuals)
        for (TrackVariant variant : {TrackVariant::Normal, TrackVariant::Night}) {
            auto race = MakeRace("a");
            race->track_key = track->trackKey;
            race->track_variant = variant;
            look(race, track->trackKey + "_" + std::string(NameOf(variant)));
        }
    MVManagers::Settings()->race.special_race_min_player_level = 0;
    for (auto& special : handler.specialRaces) {
        auto race = MakeRace("a");
        race->special = special->specialKey;
        look(race, race->special);
    }
}

TEST_F(RaceScreenTest, ATitleTellsTheFirstKindOfTrackThatItsKeyNames) {
    for (auto [key, title] :
         {std::pair("sportcity", "City race\nX"), {"sport0", "Track race\nX"}, {"moon", "\nX"}}) {
        MVRace race;
        race.track_key = key;
        EXPECT_EQ(TrackLogo::GetName(race, "X"), title);
    }
}

TEST_F(RaceScreenTest, ANightRaceStartsAtNightAndOnlyWithAConnection) {
    Backend().races->GetRace(Cards().at(0)->Race().gsID())->track_variant = TrackVariant::Night;
    std::string id = Cards().at(0)->Race().gsID();
    List().inCommercial = true; // so that the reconnect leaves the screen alone
    Press(*Cards().at(0));
    Switches::Run("offline");
    Pass(2);
    ChooseOwnCar();
    EXPECT_FALSE(MVSceneloader::instance->IsLoading());
    Switches::Run("online");
    Pass(4);
    ChooseOwnCar();
    ChooseOwnCar();
    ASSERT_TRUE(WaitUntil(IsAtStart));
    EXPECT_EQ(Race::currentRace->gsID(), id);
    EXPECT_EQ(Track::currentTrackVariant, TrackVariant::Night);
    EXPECT_EQ(Requests("LogEventRequest_racelist_start_participate"), 1);
}

TEST_F(RaceScreenTest, ARaceThatEndsMeanwhileTellsWhetherItIsOver) {
    OpenListed("race_city_sprint");
    auto listed = [] { return Backend().races->currentPlayerRaceList.at(0); };
    ASSERT_EQ(listed()->name, "race_city_sprint");
    listed()->DT_raceEndTime = Backend().GetCurrentTime() - TimeSpan::FromMinutes(1);
    ChooseOwnCar();
    EXPECT_EQ(CloseMessage(), "RACE IS CLOSING");
    listed()->is_closed = true;
    ChooseOwnCar();
    EXPECT_EQ(CloseMessage(), "CITY SPRINT");
    Backend().races->ForgetRaces(); // who has not entered it doesn't find it in the list any more
    ChooseOwnCar();
    EXPECT_EQ(CloseMessage(), "CITY SPRINT");
    OwnCar()->StartCooldown();
    ChooseOwnCar();
    EXPECT_EQ(CloseMessage(), "CITY SPRINT") << "no rest is sold for it";
}

TEST_F(RaceScreenTest, ACooldownThatIsNotRemovedInTimeStartsNothing) {
    RestOwnCar();
    OpenListed("race_city_sprint");
    ChooseOwnCar();
    Switches::Run("refuse Broken");
    Answer(0);
    EXPECT_EQ(CloseMessage(), "COULD NOT REMOVE COOLDOWN");

    ChooseOwnCar();
    Switches::Run("throttle 3");
    Answer(0);
    Pass(0.5);
    RaceScreen()->Bttn_Back();
    Pass(0.5);
    OpenListed("race_dust_back");
    Pass(6);
    EXPECT_FALSE(OwnCar()->IsOnCooldown());
    ASSERT_EQ(Scenes::Current(), "MVRaces");
    ChooseOwnCar();
    EXPECT_TRUE(WaitUntil(IsAtStart));
}

TEST_F(RaceScreenTest, AFailedPurchaseGivesTheGreensBack) {
    services.backend.Change([](Call& call) {
        call.player["greens"] = 1000;
        for (Json& entry : call.world.store.Edit("races")["entries"].EditItems())
            entry["race"]["unikey"] = Json::List{"haulo"};
    });
    Backend().playerLoad->UpdatePlayerDetails();
    OpenList();
    MVManagers::Settings()->car_settings.max_cars_in_garage = 0; // so a place comes with the car
    int slots = Player().slots;
    Press(*Cards().at(0));
    RaceScreen()->Bttn_PickYourCar();
    Pass(2);
    SavePicture("race_offer");
    Switches::Run("refuse Broken");
    Answer(0);
    EXPECT_EQ(Player().greens, 1000 - 800 - 100);
    EXPECT_EQ(CloseMessage(), "THAT DIDN'T WORK");
    EXPECT_EQ(Player().greens, 1000);
    EXPECT_EQ(Player().slots, slots);
    EXPECT_FALSE(RaceScreen()->IsBusy());

    RaceScreen()->Bttn_Back();
    RaceScreen()->Bttn_PickYourCar();
    Pass(2);
    Backend().races->ForgetRaces(); // it has ended during the question
    Answer(0);
    EXPECT_EQ(CloseMessage(), "CITY SPRINT");
    EXPECT_EQ(Player().greens, 1000);
}

TEST_F(RaceScreenTest, ThePlayerClimbsToTheFinalPlaceSoonerAfterATap) {
    std::vector<double> durations;
    for (bool taps : {false, true}) {
        auto race = MakeRace("a", 99);
        race->AddSinglePlayerParticipant(33.5f, OwnCar());
        race->is_closed = true;
        Open(race);
        EXPECT_EQ(Ranking().back(), MVTimeHandler::Ordinal(100) + "|Robin|00:33:50|");
        EXPECT_FALSE(Ranking().front().ends_with("00:30:00|")) << "the others' times are still secret";
        double start = Clock::Time();
        Pass(1);
        SavePicture("race_climb");
        if (taps) Input::Press(0, {300, 300});
        Frames(2);
        Input::Release(0);
        Hit(Key::Escape);
        ASSERT_TRUE(WaitUntil([] { return Object::FindAnywhere("Continue"); }));
        durations.push_back(Clock::Time() - start);
        SavePicture("race_climbed");
        std::vector<std::string> lines = Ranking();
        for (size_t i = 0; i < lines.size(); ++i) {
            EXPECT_TRUE(lines[i].starts_with(MVTimeHandler::Ordinal(int(i) + 1))) << lines[i];
            EXPECT_TRUE(
                lines[i].ends_with(MVTimeHandler::FormatTime(double(race->participants[i]->time)) + "|"));
        }
        Hit(Key::Escape);
        EXPECT_FALSE(RaceScreen());
    }
    EXPECT_LT(durations[1], durations[0] - 7);
}

TEST_F(RaceScreenTest, APrizeIsPaidOnceWhateverBecomesOfTheRequest) {
    struct Case {
        const char* fault;
        bool isOpened, isPaid;
    } cases[] = {{"throttle 0", true, true},
                 {"throttle 15", true, true},
                 {"throttle 18", true, true}, // nobody waits for it any more
                 {"lose 1 answers", true, true},
                 {"refuse NotNow", false, false}};
    for (auto [fault, isOpened, isPaid] : cases) {
        SCOPED_TRACE(fault);
        services.backend.Change(Races::AddWonRace);
        OpenList();
        int64_t before = PaidTools();
        std::string id = Cards().at(0)->Race().gsID();
        Switches::Run(fault);
        List().CollectReward(id);
        List().CollectReward(id);
        EXPECT_EQ(WaitUntil(MVMessage::IsShowingToolbox, 40), isOpened);
        for (int taps = 0; isOpened && taps < 12; ++taps) {
            Pass(2);
            MVMessage::instance->Bttn_AdvanceToolbox();
        }
        MVMessage::instance->HideMessageBackBttn();
        Pass(5);
        Hit(Key::Escape);
        EXPECT_EQ(PaidTools() > before, isPaid);
        EXPECT_EQ(Player().tools, PaidTools());
        EXPECT_EQ(Cards().at(0)->Race().is_closed, !isPaid);
    }
}
