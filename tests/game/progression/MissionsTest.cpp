#include "engine/ui/widgets/Button.h"
#include "game/backend/actions/NewCarRequests.h"
#include "game/backend/actions/ProgressionRequests.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/VehicleImageStoreRequest.h"
#include "game/data/cars/VehicleScannerV2Response.h"
#include "game/data/player/MVMissionsManager.h"
#include "game/progression/missions/MVShowMissions.h"
#include "game/progression/missions/MissionIcon.h"
#include "game/progression/missions/MissionsBttn.h"
#include "game/progression/missions/MissionsBttnCriteria.h"
#include "game/ui/MVMessage.h"
#include "game/ui/MVResources.h"
#include "game/ui/TooltipsHandler.h"
#include "services/backend/Call.h"
#include "tests/ScreenCheck.h"
#include "tests/game/shell/lobby/LobbyTest.h"

class MissionsTest : public LobbyTest {
protected:
    static MVShowMissions& Panel() { return *MVShowMissions::instance; }
    static std::vector<MissionsBttn*> Rows(const std::string& section) {
        return Part("MissionsPanel/MissionsPage/Body/MissionList/Content/" + section)
            .GetAllInChildren<MissionsBttn>();
    }
    static std::string NameOfRow(const MissionsBttn& row) {
        return row.object->Find("Collect/Top/Name")->Get<TextLabel>()->GetText();
    }
    static bool CanBeCollected(const MissionsBttn& row) {
        return row.object->Find("Collect")->Get<Button>()->IsInteractable();
    }
    static MissionsBttn* DoneRow() {
        for (auto* row : Rows("Ongoing"))
            if (CanBeCollected(*row)) return row;
        return nullptr;
    }
    static int Sent() { return Requests("LogEventRequest_mission_v2_complete_and_collect_reward"); }
    static std::string Badge() { return TextOf("UpperButtons/Missions/Badge"); }

    void Scan(const std::string& plate) {
        Backend().newCars->AddCarToGameSparks({.Plate = plate, .Brand = "Lumora", .Model = "Pip"},
                                              Make<VehicleImageStoreRequest>(), "", {}, {});
        Pass(2);
        Reload();
    }
    void Reload() {
        Backend().playerLoad->UpdatePlayerDetails();
        Pass(2);
    }
    // The one that pays 60 tools.
    void FulfilColorMission() {
        services.backend.Change([](Call& call) {
            call.player["missions"].EditItems().at(1)["mission"]["Criteria"].EditItems().at(0)["Car_ids"] =
                Json::List{"a", "b"};
        });
        Reload();
    }
    void OpenPanel() {
        Lobby().Bttn_Missions();
        Pass(1);
    }
};

TEST_F(MissionsTest, ScansFulfilTheDailyOneWhichOutlastsItsDayAndComesAnew) {
    Scan("A 1");
    EXPECT_NE(Badge(), "");
    Switches::Run("clock 2880"); // to a day that asks for any car again
    Pass(5);
    OpenPanel();
    ASSERT_EQ(Rows("Daily").size(), 2u);
    ASSERT_TRUE(CanBeCollected(*Rows("Daily")[0]));
    EXPECT_FALSE(CanBeCollected(*Rows("Daily")[1]));
    MVMessage::canShowPlayerMessages = false; // toolboxes stay in the queue
    Rows("Daily")[0]->Bttn_CollectMission();
    Pass(2);
    EXPECT_TRUE(Messages().back().toolbox);

    Scan("A 2");
    ASSERT_EQ(Rows("Daily").size(), 1u);
    Rows("Daily")[0]->Bttn_CollectMission();
    Pass(3);
    ASSERT_EQ(Rows("Daily").size(), 1u);
    EXPECT_EQ(NameOfRow(*Rows("Daily")[0]), "Next mission of the day in");
    Switches::Run("clock 1440");
    Pass(5);
    ASSERT_EQ(Rows("Daily").size(), 1u);
    EXPECT_EQ(NameOfRow(*Rows("Daily")[0]), "Mission of the day");
}

TEST_F(MissionsTest, ARewardIsPaidOnceAndCanBeAskedForAgainAfterARefusal) {
    FulfilColorMission();
    EXPECT_EQ(Badge(), "1");
    OpenPanel();
    int tools = Player().tools;
    Switches::Run("refuse MissionNotDone");
    for (int paid : {0, 60}) {
        MissionsBttn* row = DoneRow();
        ASSERT_TRUE(row);
        row->Bttn_CollectMission();
        Panel().UpdateMissionsCanvas();
        row->Bttn_CollectMission();
        Pass(4);
        EXPECT_EQ(Player().tools, tools + paid);
    }
    EXPECT_EQ(Sent(), 2);
    EXPECT_EQ(Rows("Ongoing").size(), 3u);
    EXPECT_EQ(Badge(), "");
}

TEST_F(MissionsTest, AfterALostAnswerRowsAndCountersAreTheBackends) {
    FulfilColorMission();
    OpenPanel();
    int tools = Player().tools;
    Switches::Run("lose 1 answers");
    DoneRow()->Bttn_CollectMission();
    Pass(40);
    EXPECT_EQ(Player().tools, tools + 60);
    EXPECT_FALSE(DoneRow());
    EXPECT_EQ(NameOfRow(*Rows("Ongoing").back()), "New mission in");
    EXPECT_EQ(Sent(), 2);
    MVManagers::instance->mvMissionsManager->GetMissions().back()->OpenTime = Clock::UtcEpoch() + 1000;
    Panel().UpdateMissionsCanvas();
    Pass(2);
    EXPECT_NE(NameOfRow(*Rows("Ongoing").back()), "New mission in") << "its time has come";
}

TEST_F(MissionsTest, RowsGoWhileItIsClosedAndComeBackEvenWhenItOpensMeanwhile) {
    OpenPanel();
    Panel().Bttn_Back();
    Pass(0.3);
    Panel().UpdateMissionsCanvas();
    Panel().UpdateMissionsCanvas();
    Pass(0.2);
    OpenPanel();
    ASSERT_EQ(Rows("Ongoing").size(), 3u);
    for (auto* row : Rows("Ongoing")) EXPECT_EQ(row->GetTransform().LocalScale().x, 1);
}

TEST_F(MissionsTest, ASkipNeedsItsWholePrice) {
    OpenPanel();
    for (int greens : {39, 40}) {
        Player().greens = greens;
        Rows("Ongoing")[0]->Bttn_SkipMission();
        Rows("Ongoing")[0]->Bttn_SkipMission();
        Pass(0.5);
        ASSERT_EQ(Messages().size(), 1u);
        MVMessage::instance->HideMessage(Messages()[0].buttons.at(0).buttonAction);
        Pass(1);
        EXPECT_EQ(Player().greens, greens == 40 ? 0 : 39);
        EXPECT_EQ(Sent(), greens == 40);
        if (greens == 40) break;
        MVMessage::instance->HideMessageBackBttn();
        Pass(1);
        ASSERT_EQ(Messages().size(), 1u);
        EXPECT_EQ(Messages()[0].headline, "SKIP THIS MISSION?");
        MVMessage::instance->HideMessageBackBttn();
        Pass(1);
    }
}

TEST_F(MissionsTest, ASkipIsPaidThoughAnOlderAnswerBringsItsPriceBack) {
    int greens = Player().greens;
    std::string id = MVManagers::instance->mvMissionsManager->GetMissions().at(1)->gsID();
    Backend().playerLoad->UpdatePlayerDetails();
    Backend().progression->MissionsCompletOrSkipeMission(id, true, {}, {});
    MVResources::AddGreensToPlayer(-40);
    Pass(3);
    EXPECT_EQ(Player().greens, greens - 40);
}

TEST_F(MissionsTest, AVideoBringsAnotherMissionAtOnce) {
    OpenPanel();
    Ref<MissionsBttn> row = Rows("Ongoing")[0];
    int greens = Player().greens;
    row->Bttn_SkipMission();
    Pass(0.5);
    MVMessage::instance->HideMessage(Messages().at(0).buttons.at(1).buttonAction);
    ASSERT_TRUE(WaitUntil([&] { return !row; }));
    Pass(2);
    ASSERT_EQ(Rows("Ongoing").size(), 3u);
    EXPECT_NE(NameOfRow(*Rows("Ongoing").back()), "New mission in");
    EXPECT_EQ(Player().greens, greens);
}

TEST_F(MissionsTest, AnIconShowsOneThingAndExplainsIt) {
    Object& made = Template::Parse(R"(<template><object id="Icon" size="90 90">
        <MissionIcon scannedCarIcon="Car" unicarIcon="Type" realBrandText="Brand"/>
        <object id="Car"><Image/></object><object id="Type"><Image/></object>
        <object id="Brand"><Text/></object></object></template>)")
                       ->Instantiate(Lobby().object);
    MissionIcon& icon = *made.Get<MissionIcon>();
    icon.SetUnicar("pebble");
    icon.SetText("#car");
    EXPECT_FALSE(made.Find("Type")->IsActive());
    EXPECT_EQ(TextOf("Icon"), "?");
    icon.Bttn_Click();
    Pass(0.3);
    EXPECT_EQ(MVMessage::instance->tooltipsHandler->object->GetInChildren<TextLabel>()->GetText(),
              "Scan any car you like.");
}

TEST_F(MissionsTest, EachKindOfWishIsNamed) {
    using Wish = PlayerMissionCriterion;
    for (auto& [wish, name] : {std::pair(Wish{.IsAnyCar = true}, "Any car"),
                               {Wish{.Brand = "lumora"}, "Lumora"},
                               {Wish{.Unicar = "shilver"}, "Shilver"},
                               {Wish{.Color = VehicleColor::Red}, "Car in red"},
                               {Wish{.Tag = GameVehicleTag::Offroad}, "Offroad"}})
        EXPECT_EQ(MissionsBttnCriteria::GenerateCriteriaName(wish), name);
}

TEST_F(MissionsTest, FiveWantedCarsLieBesideTheReward) {
    MVManagers::instance->mvMissionsManager->GetMissions().at(0)->mission->Criteria.at(0).Count = 5;
    OpenPanel();
    const Object& row = *Rows("Ongoing")[0]->object->Find("Collect/Top");
    const Object &cars = *row.Find("Cars"), &reward = *row.Find("Reward");
    ASSERT_EQ(cars.Children().size(), 5u);
    EXPECT_EQ(cars.transform.LocalScale().x, 1) << "they are narrower, not smaller";
    const Object& last = *cars.Children().back();
    EXPECT_LT(last.transform.PointToWorld(Vec3(last.rect->GetRect().Max(), 0)).x,
              reward.transform.PointToWorld(Vec3(reward.rect->GetRect().min, 0)).x);
}

TEST_F(MissionsTest, NothingIsCutInAnyLanguage) {
    Scan("A 1");
    FulfilColorMission();
    OpenPanel();
    for (const EnumName& language : NamesOf(Language())) {
        LocalizationManager::instance->SetLanguage(Language(language.value), nullptr);
        Pass(1);
        MVManagers::instance->mvMissionsManager->GetMissions().at(2)->OpenTime = Clock::UtcEpoch() + 1500000;
        Panel().UpdateMissionsCanvas();
        Pass(0.6);
        SavePicture("missions_" + std::string(language.name));
        EXPECT_EQ(FindCutTexts(*Panel().object), "") << language.name;
    }
}
