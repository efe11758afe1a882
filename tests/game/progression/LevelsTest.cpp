#include "engine/files/Records.h"
#include "engine/ui/widgets/Image.h"
#include "engine/ui/widgets/ScrollView.h"
#include "engine/ui/widgets/TextureImage.h"
#include "game/data/cars/UniCar.h"
#include "game/data/collections/MVAchievementManager.h"
#include "game/data/collections/MVUnicarManager.h"
#include "game/data/player/MVXPHandler.h"
#include "game/progression/levels/DriverProgression.h"
#include "game/progression/levels/PlayerLevelUp.h"
#include "game/progression/levels/track/DriverProgressionButton.h"
#include "game/progression/levels/track/DriverProgressionRewardsUI.h"
#include "game/progression/levels/track/LevelTrack.h"
#include "game/ui/buttons/ButtonHold.h"
#include "services/backend/Call.h"
#include "tests/game/shell/lobby/LobbyTest.h"
#include <algorithm>

class LevelsTest : public LobbyTest {
protected:
    void Earn(int xp) {
        Switches::Run("grant xp " + std::to_string(xp));
        Pass(2);
    }
    void Show() {
        screen.ShowDriverProgression();
        Pass(1.5);
    }
    void ClaimAllAndLeave() {
        screen.HideDriverProgression();
        Pass(1);
        screen.HideDriverProgression();
        Pass(2);
    }
    std::string Pressable() const {
        std::string names;
        for (auto* button : track.object->GetAllInChildren<ButtonHold>())
            if (button->IsInteractable()) names += button->object->name + " ";
        return names;
    }
    static void Press(const std::string& name) { Ref(Object::FindAnywhere(name))->Operate("Bttn_Claim"); }
    std::string Marker() const {
        return track.object->Find("Content/YourXP/Amount")->Get<TextLabel>()->GetText();
    }
    void ExpectBalancesOfTheBackend() {
        services.backend.Change([](Call& call) {
            EXPECT_EQ(Player().greens, call.player["greens"].Int());
            EXPECT_EQ(Player().tools, call.player["tools"].Int());
        });
    }
    static void SetLevels(const char* json) {
        std::vector<MVDriverProgressionManager::Level> levels;
        for (Json list = Json::Parse(json).value(); const Json& level : list.Items())
            levels.push_back(Records::FromJson<GameMetadataCollectionDriverProgressionLevel>(level));
        static int version = 100;
        MVManagers::instance->mvDriverProgressionManager->SetDriverProgressionLevels(++version, levels);
    }

    DriverProgression& screen = *Part("ProgressionScreen").Get<DriverProgression>();
    LevelTrack& track = *screen.object->GetInChildren<LevelTrack>(true);
    ScrollView& view = *track.Get<ScrollView>();
    Object& splash = *MVMessage::instance->_playerLevelUp;
};

TEST_F(LevelsTest, EveryKindIsClaimedOneByOneFromTheLowestOn) {
    Earn(1230);
    Show();
    EXPECT_EQ(Pressable(), "STEP_1_REWARD_0 ");
    EXPECT_EQ(Marker(), "<sprite=42>33");
    int toolboxes = 0;
    for (int claims = 0; claims < 30 && Player().driver_progression->AmountOfUnclaimedRewards() > 0;
         ++claims) {
        auto& record = *Player().driver_progression;
        bool isLevel = record.IsLowestStepLevel();
        int step = (isLevel ? record.unclaimedLevelRewards : record.unclaimedSteps).front().step;
        ASSERT_TRUE(track.FindGroup(step, isLevel));
        EXPECT_GT(track.FindGroup(step, isLevel)->GetStop().depth,
                  view.Content()->GetRect().AnchoredPosition().y)
            << "the next one is out of sight";
        std::string name = Pressable().substr(0, Pressable().find(' '));
        ASSERT_TRUE(name.starts_with((isLevel ? "LEVEL_" : "STEP_") + std::to_string(step) + "_")) << name;
        Press(name);
        EXPECT_LE(Player().driver_progression->garage_slots, 1) << "a workshop is no garage space";
        Pass(1.5);
        toolboxes += MVMessage::IsShowingToolbox();
        MVMessage::instance->InstantHideToolbox();
        if (toolboxes == 0) ExpectBalancesOfTheBackend();
    }
    EXPECT_EQ(toolboxes, 1);
    Pass(5);
    EXPECT_EQ(Pressable(), "");
    EXPECT_EQ(Marker(), "<sprite=42>1,230");
    screen.HideDriverProgression();
    Pass(2);
    EXPECT_FALSE(screen.object->IsActive());
    EXPECT_EQ(Requests("LogEventRequest_collect_driver_progression_all"), 0);
    EXPECT_EQ(Player().driver_progression->garage_slots, 1);
    ExpectBalancesOfTheBackend();
}

TEST_F(LevelsTest, ClaimingAllPaysOnceWhateverComesBetween) {
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"nothing", [] {}},
        {"a new record", [] { Backend().playerLoad->UpdatePlayerDetails(); }},
        {"leaving", [this] { screen.HideDriverProgression(); }}};
    for (auto& [name, between] : cases) {
        SCOPED_TRACE(name);
        Earn(2500);
        Show();
        screen.HideDriverProgression();
        Pass(0.5);
        between();
        Pass(6);
        EXPECT_EQ(Player().driver_progression->AmountOfUnclaimedRewards(), 0);
        EXPECT_FALSE(MVMessage::IsShowingToolbox());
        ExpectBalancesOfTheBackend();
    }
}

TEST_F(LevelsTest, WithoutAConnectionNothingIsClaimed) {
    Earn(40);
    Show();
    Switches::Run("offline");
    Pass(2);
    Press("STEP_1_REWARD_0");
    EXPECT_EQ(Pressable(), "STEP_1_REWARD_0 ");
    screen.HideDriverProgression();
    EXPECT_FALSE(screen.object->IsActive());
    EXPECT_EQ(Player().driver_progression->AmountOfUnclaimedRewards(), 1);
}

TEST_F(LevelsTest, OpeningTakesOverTheXPThatWaitsToBeShown) {
    MVXPHandler::AddTempXP(40, "race");
    Earn(40);
    ASSERT_EQ(Player().driver_progression->AmountOfUnclaimedRewards(), 0);
    Show();
    EXPECT_FALSE(MVXPHandler::HasTempXP());
    EXPECT_EQ(Pressable(), "STEP_1_REWARD_0 ");
}

TEST_F(LevelsTest, AFlingOverAllLevelsLeavesNoGapAndNoWrongHeader) {
    Show();
    RectTransform& content = view.Content()->GetRect();
    float height = track.object->GetRect().Size().y;
    std::string highest;
    for (float speed : {-9000.0f, 9000.0f})
        while (speed < 0 ? content.AnchoredPosition().y > 200 : view.NormalizedPosition().y > 0.005f) {
            float before = content.AnchoredPosition().y;
            view.SetVelocity({0, speed});
            Frames(1);
            float top = content.AnchoredPosition().y;
            ASSERT_NEAR(top - before, speed / 60, 10);

            auto levels = track.object->GetAllInChildren<DriverProgressionLevelUI>();
            ASSERT_LE(levels.size(), 9u);
            float covered = std::max(top, 200.0f);
            for (auto* level : levels) {
                float from = -level->object->GetRect().AnchoredPosition().y;
                float to = from + level->object->GetRect().Size().y;
                if (to <= top || from > top + height) continue;
                ASSERT_LE(from, covered);
                covered = to;
                Object& header = *level->Groups().front()->object->Find("LEVELHEADER");
                std::string number = header.GetInChildren<TextLabel>()->GetText();
                ASSERT_EQ(number, level->Number() == 99 ? "MAX" : std::to_string(level->Number() + 1));
                if (level->Number() == 99) highest = number;
                float at = from - header.GetRect().AnchoredPosition().y;
                ASSERT_TRUE(at >= top + 58 || at > to - 130) << "the number has left the view";
            }
            ASSERT_GE(covered, std::min(top + height, content.Size().y - 200));
        }
    EXPECT_EQ(highest, "MAX");
    EXPECT_LT(screen.object->GetAllInChildren<DriverProgressionButton>(true).size(), 60u);
}

TEST_F(LevelsTest, LookingAheadIsCountedOncePerLevel) {
    auto sent = [] { return Requests("LogEventRequest_achievement_frontend_parm_value"); };
    auto counted = [this] {
        auto& manager = *MVManagers::instance->mvAchievementManager;
        Backend().playerLoad->UpdatePlayerDetails();
        Pass(2);
        auto found =
            std::ranges::find(manager.Achievements(), AchievementCategory::DriverProgressionLevelScrolled,
                              &MetadataCollectionAchievement::Category);
        return manager.GetPlayerAchievementById((*found)->AchievementId)->GetCounter();
    };
    Earn(400);
    Show();
    Pass(1);
    EXPECT_EQ(counted(), 3);
    int before = sent();
    Show();
    Pass(3);
    EXPECT_EQ(sent(), before);

    view.SetVerticalPosition(1);
    Pass(3);
    EXPECT_EQ(counted(), 99);
    track.Bttn_MoveToCurrentLevel();
    Pass(1);
    EXPECT_EQ(Pressable(), "STEP_1_REWARD_0 ");
}

TEST_F(LevelsTest, TheLastLevelEndsTheTrack) {
    Earn(200000);
    Show();
    ClaimAllAndLeave();
    ExpectBalancesOfTheBackend();
    Show();
    EXPECT_EQ(Marker(), "<sprite=42>133,750");
    EXPECT_EQ(track.FindGroup(99, true)->GetStop().State(), RewardState::COLLECTED);
}

TEST_F(LevelsTest, OddRewardsKeepTheirPlacesAndLinesWrap) {
    SetLevels(
        R"([{"Level": 0, "Xp_to_next_level": 100, "Total_xp": 100, "Level_rewards": {"Step": 0, "Rewards": [
        {"Xp": 5}, {"Item": "nothing"}, {"Greens": 0, "Tools": 3}, {"Greens": -1, "Tools": 3},
        {"Gameplay": "Duel", "Workshop": 2}, {"Workshop": 2}, {"Slots": 2}]}},
        {"Level": 1, "Xp_to_next_level": 100, "Total_xp": 200}])");
    Show();
    using enum DriverProgressionButton::ButtonType;
    auto& group = *track.FindGroup(0, true);
    for (int i = 0; auto type : {NOTSET, NOTSET, GREENS, TOOLS, GAMEPLAY, WORKSHOP, SLOTS})
        EXPECT_EQ(group.GetButton(i++)->buttonType, type);
    EXPECT_EQ(group.GetStop().lines, (std::vector{3, 3, 1}));
    EXPECT_EQ(track.object->GetAllInChildren<DriverProgressionLevelUI>().size(), 2u);

    SetLevels("[]");
    Show();
    screen.HideDriverProgression();
    Pass(1);
    EXPECT_FALSE(screen.object->IsActive());
}

TEST_F(LevelsTest, TheLobbyGreetsANewLevelWithTheSplashAndThenTheTrack) {
    Earn(100);
    Open();
    EXPECT_TRUE(splash.IsActive());
    EXPECT_FALSE(Part("ProgressionScreen").IsActive());
    EXPECT_TRUE(WaitUntil([this] { return !splash.IsActive(); }, 4.3));
    EXPECT_TRUE(Part("ProgressionScreen").IsActive());
}

TEST_F(LevelsTest, ACarThatIsStillLockedShowsAsASilhouette) {
    Object& card = Place(R"(<template><object name="card" size="150 130"><Image/>
        <DriverProgressionButton _carLogoImage="logo" _carImage="card"/>
        <CarImage _carBackgroundImage="card" _carImage="car"/>
        <object name="logo" size="1 1"><Image/></object>
        <object name="car" size="99 99"><TextureImage/></object></object></template>)");
    auto type = MVManagers::instance->mvUnicarManager->GetUnicarByKey("voltic");
    auto& car = *card.Find("car")->Get<TextureImage>();
    for (bool unlocked : {false, true}) {
        card.Get<DriverProgressionButton>()->SetToCarUnlock(*type, unlocked);
        EXPECT_EQ(bool(car.GetMaterial()), !unlocked);
        EXPECT_EQ(car.GetColor() == Color(), unlocked);
    }
    EXPECT_EQ(card.Get<Image>()->GetColor(), UniCar::GetUnicarBackgroundColor(type->listIndex));
    EXPECT_GT(card.Find("logo")->GetRect().Size().x, 1);
    EXPECT_TRUE(WaitUntil([&] { return bool(car.GetTexture()); }, 5));
}

TEST_F(LevelsTest, OnlyTheDigitsThatChangeRoll) {
    const std::pair<int, const char*> cases[] = {{9, "<voffset=1em>9 <voffset=1em>10"},
                                                 {10, "1<voffset=1em>0 1<voffset=1em>1"},
                                                 {19, "<voffset=1em>19 <voffset=1em>20"},
                                                 {99, "<voffset=1em>99 <voffset=1."}};
    auto text = [this](const std::string& name) {
        return splash.Find("Panel/Shield/Slot/" + name)->Get<TextLabel>()->GetText();
    };
    for (auto& [from, rolled] : cases) {
        splash.Get<PlayerLevelUp>()->ShowLevelUp(from, from + 1);
        Pass(3);
        EXPECT_TRUE((text("Former") + " " + text("Reached")).starts_with(rolled)) << text("Reached");
    }
    EXPECT_TRUE(text("Reached").ends_with("em>Max"));
}
