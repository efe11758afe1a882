#include "engine/core/math/Random.h"
#include "engine/render/screen/Window.h"
#include "engine/ui/canvas/TopMargin.h"
#include "engine/ui/input/Input.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/data/cars/CarData.h"
#include "game/data/colors/ColorHandler.h"
#include "game/data/player/MVXPHandler.h"
#include "game/data/player/PlayerDriverProgression.h"
#include "game/progression/levels/ClaimedReward.h"
#include "game/ui/MVMessage.h"
#include "game/ui/MVResources.h"
#include "game/ui/resources/RessourceFlights.h"
#include "game/ui/resources/XPBar.h"
#include "game/ui/widgets/PlayerLevel.h"
#include "tests/Pictures.h"
#include "tests/game/PlayerTest.h"

class ResourcesTest : public PlayerTest {
protected:
    ResourcesTest() {
        SignIn();
        Player().greens = 1000;
        Player().tools = 50;
        hud.SkipCountUp();
        Frames(2);
    }

    MVResources& hud = *MVResources::instance;

    Object& Strip() const { return *hud.object->Find("ResourcesCanvas/Place/Strip"); }
    std::string Shown(const char* counter) const {
        return Strip().Find(std::string(counter) + "/Label")->Get<Text>()->GetText();
    }
};

TEST_F(ResourcesTest, TheFaceBesideTheCountersIsThePlayers) {
    for (const char* id : {"Robin", "Kim"}) {
        Player().player_id = id;
        Backend().playerLoad->onRecord.Raise();
        EXPECT_EQ(Strip().Find("Player/Frame/Face")->Get<Image>()->GetSprite(),
                  MVManagers::instance->colorHandler->GetPlayerIcon(id));
    }
}

TEST_F(ResourcesTest, CountersFollowWhoeverChangesTheBalance) {
    int done = 0;
    MVResources::AddGreensToPlayer(0, {}, [&] { ++done; });
    Frames(2);
    EXPECT_EQ(done, 1) << "nothing counts";
    EXPECT_FALSE(Strip().IsActive());

    MVResources::AddGreensToPlayer(250, 0.5f, [&] {
        ++done;
        hud.AddActionToCountUp([&] { done += 10; });
    });
    Pass(0.4);
    EXPECT_EQ(Shown("Greens"), "1,000") << "it waits";
    EXPECT_TRUE(Strip().IsActive());
    EXPECT_GT(TopMargin::Total(), 50) << "the screen has no place for them, and moves down";
    Pass(0.5);
    EXPECT_EQ(done, 1);
    Player().tools += 7; // as an answer of the backend does
    Pass(2);
    EXPECT_EQ(Shown("Greens"), "1,250");
    EXPECT_EQ(Shown("Tools"), "57");
    EXPECT_EQ(done, 12) << "an action that adds another one";
    Pass(2);
    EXPECT_FALSE(Strip().IsActive());
    EXPECT_EQ(TopMargin::Total(), 0);
}

TEST_F(ResourcesTest, CountingEndsWithItsScene) {
    MVResources::AddGreensToPlayer(5000);
    MVSceneloader::instance->ForceLoadScene(SCENES::MVSettings);
    Pass(0.8);
    EXPECT_FALSE(Strip().IsActive());
}

// Whatever is won, spent and loaded while it counts.
TEST_F(ResourcesTest, CountersEndOnTheExactBalance) {
    Random::Seed(3);
    for (int round = 0; round < 10; ++round) {
        for (int i = 0; i < 20; ++i) {
            int amount = Random::Range(-400, 100000);
            if (Random::Value() < 0.5f)
                MVResources::AddGreensToPlayer(amount,
                                               Random::Value() < 0.3f ? std::optional(0.3f) : std::nullopt);
            else
                Player().tools += amount;
            if (Random::Value() < 0.1f) hud.SkipCountUp();
            Frames(Random::Range(0, 20));
        }
        Pass(2);
        EXPECT_EQ(Shown("Greens"), MVResources::FormatAsDigits(Player().greens, 99999));
        EXPECT_EQ(Shown("Tools"), MVResources::FormatAsDigits(Player().tools, 99999));
        Player().greens = Player().tools = round;
    }
}

TEST_F(ResourcesTest, RewardsFlyIntoTheirCounters) {
    int arrived = 0;
    MVResources::AddGreensToPlayer(80, 1.0f);
    RessourceFlights::Flight flight{.amount = 80, .onDone = [&] { ++arrived; }};
    hud.flights->Spawn3DRessource(flight);
    Pass(0.5);
    SavePicture("hud_flight");
    size_t made = hud.flights->GetMoveUpRessourceParent().Children().size();
    EXPECT_EQ(made, 50u) << "the most that fly at once";
    Pass(1.5);
    EXPECT_EQ(arrived, 50);
    flight.amount = 10;
    hud.flights->Spawn3DRessource(flight);
    Pass(3);
    EXPECT_EQ(arrived, 60);
    EXPECT_EQ(hud.flights->GetMoveUpRessourceParent().Children().size(), made) << "they are used again";

    // What still flies when the layer is switched off is gone for good, and its action with it.
    hud.flights->Spawn3DRessource(flight);
    hud.flights->DisableMoveUpRessourcesAfter(0.2f);
    Pass(3);
    EXPECT_EQ(arrived, 60);
}

TEST_F(ResourcesTest, AllKindsArriveWhateverIsTappedMeanwhile) {
    using enum RessourcesIcons;
    MVMessage::ShowMessage("A", "B")
        .SetForceMessage(true)
        .SetRessourcesToShow(RessourcesToShow::ALL)
        .EnqeueMVMessageInstance();
    Pass(0.5);
    Object& source = *MVMessage::instance->object->Find("MessageObj/Panel/Text");
    DriverProgressionReward reward;
    reward.toolboxID = 3;
    reward.toolbox = Make<Toolbox>();
    reward.toolbox->toolbox_id = 3;
    reward.toolbox->greens = 12;
    ClaimedReward::Play(reward, &source, true);
    MVResources::AddToolsToPlayer(9, 1.0f);
    Pass(0.4);
    int arrived = 0;
    float height = -600;
    for (auto [type, amount] : {std::pair(TOOLS, 9), {PARTS, 9}, {CARS, 3}, {ITEM, 1}})
        hud.flights->Spawn3DRessource({.type = type,
                                       .amount = amount,
                                       .from = &source,
                                       .yOffset = std::exchange(height, height + 340),
                                       .extra = "spoiler03",
                                       .onDone = [&] { ++arrived; }});
    Pass(0.45);
    SavePicture("hud_kinds");
    for (Vec2 place : {Vec2(650, 1290), Vec2(100, 1290), Vec2(375, 100), Vec2(450, 1290)}) {
        Input::Press(0, place);
        Frames(6);
        Input::Release(0);
        Frames(6);
    }
    Pass(2);
    EXPECT_EQ(arrived, 22);
    EXPECT_EQ(Shown("Greens"), "1,012");
    EXPECT_EQ(Shown("Tools"), "59");
    for (Object* thing : hud.flights->GetMoveUpRessourceParent().Children()) EXPECT_FALSE(thing->IsActive());
}

TEST_F(ResourcesTest, AMessageAsksForCounters) {
    MVMessage::ShowMessage("A", "B")
        .SetForceMessage(true)
        .SetRessourcesToShow(RessourcesToShow::GREENS)
        .EnqeueMVMessageInstance();
    Pass(0.5);
    EXPECT_TRUE(Strip().Find("Greens")->IsActive());
    EXPECT_FALSE(Strip().Find("Tools")->IsActive());
    SavePicture("hud_greens");
    MVMessage::instance->HideMessageBackBttn();
    Pass(0.5);
    EXPECT_FALSE(Strip().IsActive());
    for (int width : {750, 1000}) {
        Window::OpenOffscreen({width, 1334});
        MVMessage::ShowMessage("A", "B")
            .SetForceMessage(true)
            .SetRessourcesToShow(RessourcesToShow::ALL)
            .EnqeueMVMessageInstance();
        Pass(0.5);
        hud.Bttn_RessourcesTooltip(1);
        Pass(0.3);
        SavePicture(width == 750 ? "hud_all_750" : "hud_all_1000");
        MVMessage::instance->HideMessageBackBttn();
        Pass(0.5);
    }
}

TEST_F(ResourcesTest, GainsOfXPAreCountedInOneByOne) {
    float before = MVXPHandler::TotalMinusXP();
    MVXPHandler::AddTempXP(10, "car");
    MVXPHandler::AddTempXP(20, "car");
    hud.xpBar->ShowXPBar(true);
    hud.xpBar->CreateXpObj("+{0} XP", 10, 0.2f, "car", -100);
    hud.xpBar->CreateXpObj("+{0} XP", 20, 1.5f, "car", -100);
    int loads = Requests("AccountDetailsRequest");
    Pass(1);
    SavePicture("hud_xp");
    Pass(0.5);
    EXPECT_EQ(MVXPHandler::TotalMinusXP(), before + 20);
    hud.xpBar->ShowXPBar(false); // the last one is counted all the same
    Pass(5);
    EXPECT_FALSE(MVXPHandler::HasTempXP());
    EXPECT_EQ(hud.xpBar->object->Find("BelowLevel/Gains")->ChildCount(), 0);
    EXPECT_EQ(Requests("AccountDetailsRequest"), loads + 1);
}

TEST_F(ResourcesTest, AStepWithoutXPCountsAsFull) {
    auto& progression = *Player().driver_progression;
    progression.progression = {};
    ASSERT_LE(progression.StepXPAmount(), 0);
    MVXPHandler::AddTempXP(10, "race");
    hud.xpBar->ShowXPBar(true);
    hud.xpBar->CreateXpObj("+{0} XP", 10, 0, "race", -100);
    Pass(3);
    EXPECT_FALSE(MVXPHandler::HasTempXP());
    for (Image* part : hud.xpBar->object->GetAllInChildren<Image>(true))
        EXPECT_TRUE(IsFinite(part->object->GetRect().Size().x)) << part->object->name;
}

TEST_F(ResourcesTest, TheBarStaysFullAfterTheLastLevel) {
    auto& progression = *Player().driver_progression;
    progression.progression = {.level = 99, .xp_to_next_level = 500, .total_xp = 9000};
    progression.xp = 9000;
    hud.xpBar->ShowXPBar(true);
    const RectTransform& fill =
        hud.xpBar->object->GetInChildren<PlayerLevel>(true)->object->Find("Track/Room/Fill")->GetRect();
    Vec2 full = fill.Size();
    MVXPHandler::AddTempXP(10, "race");
    hud.xpBar->CreateXpObj("+{0} XP", 10, 0, "race", -100);
    Pass(2);
    EXPECT_FALSE(MVXPHandler::HasTempXP());
    EXPECT_EQ(fill.Size(), full);
}

TEST_F(ResourcesTest, PricesLeaveOutWhatIsNothing) {
    UpgradeLevel level;
    level.tools_cost = 80;
    level.parts_cost = level.tools_on_scrap = 0;
    level.parts_on_scrap = 12000;
    EXPECT_EQ(MVResources::GetRessourcesStringUpgrade(level), "<sprite index=11>80");
    EXPECT_EQ(MVResources::GetRessourcesStringUpgradeWithZero(level),
              "<sprite index=11>80 and <sprite index=13>0");
    EXPECT_EQ(MVResources::GetRessourcesStringScrapMultipleLines(level), "<sprite index=13>12K");
    level.parts_cost = 4;
    EXPECT_EQ(MVResources::GetRessourcesStringUpgrade(level, 3),
              "50/<sprite index=11>80 and 3/<sprite index=13>4");
}

TEST(ResourceTexts, ShortenLargeAmounts) {
    std::pair<std::pair<int, int>, const char*> cases[] = {{{999, 9999}, "999"},
                                                           {{5000, 9999}, "5,000"},
                                                           {{123456, 99999}, "123K"},
                                                           {{12345678, 9999}, "12,345K"}};
    for (auto& [amount, text] : cases)
        EXPECT_EQ(MVResources::FormatAsDigits(amount.first, amount.second), text);
}
