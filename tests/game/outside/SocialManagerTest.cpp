#include "game/outside/SocialManager.h"
#include "engine/core/text/Culture.h"
#include "engine/files/Preferences.h"
#include "engine/ui/text/Text.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/collections/MVAchievementManager.h"
#include "game/social/signin/ExsistingSocialPlayer.h"
#include "game/ui/loading/MVSceneloader.h"
#include "tests/game/PlayerTest.h"
#include <algorithm>

namespace {

class SocialManagerTest : public PlayerTest {
protected:
    SocialManagerTest() { SignIn(); }
};

TEST_F(SocialManagerTest, AGoalIsCompleteForThePlatformOnlyOnceItIsCollected) {
    SocialManager::ShowNativeAchievementProgress();
    ASSERT_TRUE(WaitUntil([&] { return services.games.isListShown; }, 1)); // it has signed in for that
    MVAchievementManager& manager = *MVManagers::instance->mvAchievementManager;
    auto& achievement = *manager.Achievements().at(0);
    Ptr<PlayerAchievement> progress = manager.GetPlayerAchievementById(achievement.AchievementId);
    if (!progress) progress = manager.CreateTemperaryLocalPlayerAchievement(achievement.AchievementId);
    auto& goal = achievement.Goals.at(0);
    auto report = [&](int counter) {
        SocialManager::SetAchievementProgress(progress->achievement_id, counter);
        return services.games.achievements.at(MVAchievementManager::GetNativeID(goal));
    };
    EXPECT_EQ(report(0), 0);
    EXPECT_NEAR(report(1), std::min(99.9, 100.0 / goal.Value), 1e-6);
    EXPECT_NEAR(report(goal.Value + 5), 99.9, 1e-6);
    progress->goals.push_back({goal.AchievementGoalId.ToText()});
    EXPECT_EQ(report(goal.Value + 5), 100);
}

TEST_F(SocialManagerTest, WhoComesOftenIsAskedOnceToLinkALogin) {
    auto isAsked = [&](int visitsBefore) {
        Preferences::SetInt("MVLobby", visitsBefore);
        Player().driver_progression->progression.level = 3;
        MVSceneloader::instance->ForceLoadScene(SCENES::MVLobby);
        Pass(3);
        std::string headline = Culture::Current().ToUpper(Localized("facebook_popup"));
        return std::ranges::count(Messages(), headline, &MVMessageInstance::headline) > 0;
    };
    EXPECT_FALSE(isAsked(23));
    EXPECT_TRUE(isAsked(24));
    MVMessage::instance->HideMessageBackBttn();
    EXPECT_FALSE(isAsked(25));
}

TEST_F(SocialManagerTest, AnAccountCardTellsWholeDays) {
    constexpr int64_t Hour = 3600000;
    auto& card = *MVMessage::instance->exsistingSocialPlayerTemplate->Instantiate(MVMessage::CanvasRT())
                      .Get<ExsistingSocialPlayer>();
    auto text = [](const char* name) { return Object::FindAnywhere(name)->Get<Text>()->GetText(); };
    auto player = Make<GSPlayer>(Player());
    player->created = 0;
    player->lastActiveHour = Clock::UtcEpoch() - 47 * Hour;
    card.SetToPlayer(player);
    EXPECT_EQ(text("Created"), "");
    EXPECT_EQ(text("Active"), "Playing now");
    player->player_id = "another";
    player->created = Clock::UtcEpoch() - 73 * Hour;
    card.SetToPlayer(player);
    EXPECT_EQ(text("Created"), "Created 3 days ago");
    EXPECT_EQ(text("Active"), "Played 1 day ago");
}

}
