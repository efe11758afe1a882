#include "engine/ui/text/TextParser.h"
#include "engine/ui/widgets/ScrollView.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/ToolboxContentAmount.h"
#include "game/data/collections/MVAchievementManager.h"
#include "game/progression/achievements/AchievementPopIn.h"
#include "game/progression/achievements/AchievementProgressBar.h"
#include "game/progression/achievements/AchievementVisuals.h"
#include "game/progression/achievements/GoalTexts.h"
#include "game/progression/achievements/ShowAchievements.h"
#include "game/progression/missions/MVShowMissions.h"
#include "game/scanner/reveal/ShowACar.h"
#include "game/scanner/reveal/ShowScannedCar.h"
#include "game/ui/Cover.h"
#include "services/backend/Call.h"
#include "tests/ScreenCheck.h"
#include "tests/game/shell/lobby/LobbyTest.h"
#include <algorithm>

class AchievementsTest : public LobbyTest {
protected:
    AchievementsTest() { screen.ForgetPlayer(); }
    ~AchievementsTest() override { LocalizationManager::currentDistanceUnit = DistanceUnit::KM; }

    const MetadataCollectionAchievement& Named(const std::string& name) const {
        return **std::ranges::find(manager.Achievements(), name,
                                   &MetadataCollectionAchievement::InternalName);
    }
    void Tell(const std::string& name, double from, double to) {
        screen.AddToAchievementChangeList(
            {Make<AchievementChanges>(AchievementChanges{Named(name).AchievementId, from, to})});
    }
    // The backend has it with all its goals collected.
    void Complete(const std::string& name) {
        Json goals = Json::MakeList();
        for (auto& goal : Named(name).Goals)
            goals.Add({{"achievement_goal_id", goal.AchievementGoalId.ToText()}, {"collected_at", 0}});
        services.backend.Change([&](Call& call) {
            call.player["achievements"].Add({{"achievement_id", Named(name).AchievementId.ToText()},
                                             {"counter", 999.0},
                                             {"goals", goals}});
        });
    }
    // From the top down; a locked one has no name.
    std::string Listed() const {
        std::string all;
        for (Object* child : list.Find("Content")->Children()) {
            if (child->name == "Completed" && child->IsActive()) all += "| ";
            for (auto* cell : child->GetAllInChildren<AchievementVisuals>())
                all += cell->object->Find("Look/Name")->Get<TextLabel>()->GetText().empty()
                           ? "locked "
                           : manager.GetAchievementById(cell->achievementGuid)->InternalName + " ";
        }
        return all;
    }

    MVAchievementManager& manager = *MVManagers::instance->mvAchievementManager;
    ShowAchievements& screen = *ShowAchievements::instance;
    AchievementPopIn& popIn = *screen.object->GetInChildren<AchievementPopIn>();
    Object& list = *screen.object->Find("AchievementsPage/Panel/List");
};

TEST_F(AchievementsTest, OnlyChangesWorthTellingPopIn) {
    const struct {
        const char* name;
        double from, to;
        bool isShown;
    } cases[] = {{"races", 0, 1, false},     {"races", 2.2, 2.9, false}, {"races", 2.9, 3, true},
                 {"races", 3, 5, true},      {"races", 5, 7, false},     {"races", 7, 8, false},
                 {"obstacles", 0, 20, false}};
    for (auto& [name, from, to, isShown] : cases) {
        Tell(name, from, to);
        Pass(1);
        EXPECT_EQ(popIn.IsShowing(), isShown) << name << " to " << to;
        Pass(4.5);
        EXPECT_FALSE(popIn.IsShowing());
    }
}

TEST_F(AchievementsTest, PopInsWaitForARaceAndForEachOtherAndEndWithTheScene) {
    Object& race = Object::Create("Race");
    race.Add<Cover>();
    Tell("races", 0, 5);
    Tell("scans", 0, 2);
    Pass(2);
    EXPECT_FALSE(popIn.IsShowing());
    race.SetActive(false);
    Pass(1);
    EXPECT_EQ(popIn.achievementGuid, Named("races").AchievementId);
    Open();
    EXPECT_EQ(popIn.achievementGuid, Named("scans").AchievementId);
    Pass(3); // the first one's time is over
    EXPECT_TRUE(popIn.IsShowing());
}

TEST_F(AchievementsTest, APopInMakesWayForARevealThatBegins) {
    Tell("scans", 0, 2);
    Pass(1);
    ASSERT_TRUE(popIn.IsShowing());
    ShowACar::GetShowScannedCar().object->SetActive(true);
    Frames(1);
    EXPECT_FALSE(popIn.IsShowing());
}

TEST_F(AchievementsTest, APopInWaitsForAPanelAndTheListShowsProgressItself) {
    Lobby().Bttn_Missions();
    Tell("races", 0, 3);
    Tell("races", 3, 4);
    Pass(1);
    EXPECT_FALSE(popIn.IsShowing());
    MVShowMissions::instance->Bttn_Back();
    Pass(1);
    EXPECT_TRUE(popIn.IsShowing());
    Pass(5);
    EXPECT_FALSE(popIn.IsShowing()) << "both steps were one";

    screen.ShowPlayerAchievements(true);
    Pass(2);
    Tell("scans", 2, 3);
    Pass(1);
    EXPECT_FALSE(popIn.IsShowing());
    EXPECT_TRUE(list.Find("Content/Ready")->IsActive());
}

TEST_F(AchievementsTest, TheListIsSortedFilteredAndDocksItsGroups) {
    for (const char* name : {"rewards_in_a_row", "friends", "nicknames", "items", "upgrades"}) Complete(name);
    Switches::Run("grant progress VehicleScanned 3");
    screen.ShowPlayerAchievements(true);
    Pass(2);
    auto& scroll = *list.Get<ScrollView>();
    scroll.SetVerticalPosition(0);
    Pass(0.5);
    EXPECT_EQ(Listed(), "scans top_speed races workshops toolboxes look_ahead locked "
                        "| rewards_in_a_row friends nicknames items upgrades ");
    Object* groups = list.Find("Dock/Groups");
    ASSERT_TRUE(groups);
    EXPECT_EQ(groups->Find("SocialGroup/Amount")->Get<TextLabel>()->GetText(), "4/4");
    SavePicture("achievements_docked");

    groups->Find("SocialGroup")->Get<AchievementProgressBar>()->Bttn_ActivateAchievementProgress();
    groups->Find("RacingGroup")->Get<AchievementProgressBar>()->Bttn_ActivateAchievementProgress();
    Pass(2);
    EXPECT_EQ(Listed(), "scans top_speed races locked | rewards_in_a_row ");
    EXPECT_FALSE(list.Find("Dock/Groups"));
}

TEST_F(AchievementsTest, AMedalIsNotShownOverAScreenThatWasClosedMeanwhile) {
    Switches::Run("grant progress VehicleScanned 3");
    screen.ShowPlayerAchievements(true, Named("scans").AchievementId);
    Pass(0.23);
    screen.Bttn_HidePlayerAchievements();
    Pass(2);
    EXPECT_FALSE(MVMessage::IsShowingSomething());
}

TEST_F(AchievementsTest, InMilesTheCounterIsScaledToARoundGoal) {
    LocalizationManager::currentDistanceUnit = DistanceUnit::Miles;
    auto& speed = Named("top_speed");
    EXPECT_EQ(GoalTexts::ShownGoal(speed, 100), 60);
    EXPECT_EQ(GoalTexts::ShownCounter(speed, 100, 40), 24);
    EXPECT_EQ(GoalTexts::ShownCounter(speed, 100, 50), 30);
    EXPECT_EQ(GoalTexts::ShownCounter(speed, 1, 1), GoalTexts::ShownGoal(speed, 1));
    EXPECT_EQ(GoalTexts::ShownCounter(Named("races"), 100, 50), 50);
}

TEST_F(AchievementsTest, PlaceholdersAreFilledOnceAndBrokenOnesStay) {
    LocalizationManager::currentDistanceUnit = DistanceUnit::Miles;
    const struct {
        const char *text, *rich, *raw;
    } cases[] = {{"{goal_distance} at 9 km/h, 3 km", "<b>60</b> miles at 9 mph, 3 miles", nullptr},
                 {"{goal} {tools}", "<b>60</b> <sprite index=11>Tools", "60 Tools"},
                 {"{toolbox_2}{toolbox_x}", "<b><sprite index=16></b><b><sprite index=14></b>", nullptr},
                 {"{unicar_pebble}{unicar_none}", "<b>Pebble</b><b></b>", "Pebble"},
                 {"{tag_sport", "{tag_sport", "{tag_sport"}};
    auto& texts = LocalizationManager::instance->BackendLocalization->Achievements->at(0);
    const Guid &id = Named("races").AchievementId, &goalId = Named("races").Goals[0].AchievementGoalId;
    for (auto& [text, rich, raw] : cases) {
        texts.Goals.at(0).Description = text;
        EXPECT_EQ(GoalTexts::AchievementDescription(id, goalId, 60), rich);
        if (raw) EXPECT_EQ(GoalTexts::AchievementDescriptionRaw(id, goalId, 60), raw);
    }
}

TEST_F(AchievementsTest, EachHasItsIconAndReadsInEveryLanguageAndUnit) {
    for (auto* achievement : manager.Achievements())
        EXPECT_TRUE(screen.GetAchievementIcon(*achievement)->name.ends_with(achievement->InternalName))
            << achievement->InternalName;
    Window::OpenOffscreen({750, 1624});
    for (const EnumName& language : NamesOf(Language())) {
        LocalizationManager::instance->SetLanguage(Language(language.value), nullptr);
        Pass(0.3);
        screen.ShowPlayerAchievements(true);
        Pass(1.5);
        EXPECT_EQ(FindCutTexts(*screen.object), "") << language.name;
        screen.ShowPlayerAchievements(false);
        Pass(0.3);
        for (DistanceUnit unit : {DistanceUnit::KM, DistanceUnit::Miles}) {
            LocalizationManager::currentDistanceUnit = unit;
            for (auto* achievement : manager.Achievements())
                for (auto& goal : achievement->Goals) {
                    auto content = GoalTexts::CreateToolboxContentFromAchievement(*achievement, goal,
                                                                                  DateTime::UtcNow());
                    std::string text = PlainText(content->extraText);
                    EXPECT_EQ(text.find_first_of("{}<_"), text.npos) << text;
                }
        }
    }
}
