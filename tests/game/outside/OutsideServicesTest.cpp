#include "engine/files/Folders.h"
#include "engine/scene/Object.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/settings/GameVersionHelper.h"
#include "game/outside/AppsFlyerInit.h"
#include "game/outside/FacebookHandler.h"
#include "game/outside/FirebaseInit.h"
#include "game/outside/NativeSettingsManager.h"
#include "game/outside/PushNotificationManager.h"
#include "tests/game/PlayerTest.h"

class OutsideServicesTest : public PlayerTest {
protected:
    OutsideServicesTest() { SignIn(); }

    static PushNotificationManager& Manager() { return *MVManagers::instance->PushNotificationManager; }
    auto& Scheduled() { return services.notifications.notifications; }
};

TEST_F(OutsideServicesTest, APauseLeavesThreeRemindersInThePlayersLanguageUntilTheNextStart) {
    LocalizationManager::currentLanguage = Language::DE;
    LocalizationManager::instance->SetLanguage(false);
    Pass(0.5);
    for (bool isPaused : {true, false}) MVManagers::instance->OnPaused(isPaused);
    EXPECT_TRUE(Scheduled().empty());
    MVManagers::instance->OnPaused(true);
    EXPECT_EQ(services.notifications.channels.size(), 4u);

    auto kept = LocalNotificationsStandIn(Folders::Home() / "backend").notifications;
    ASSERT_EQ(kept.size(), 3u);
    EXPECT_EQ(kept[1].title, Localized("notification", "missyou_days_7_title"));
    EXPECT_EQ(kept[1].channelId, PushNotificationManager::ChannelIdReminders);
    EXPECT_EQ(kept[1].largeIcon, "notification_icon_reminder");
    EXPECT_NEAR((DateTime::FromEpoch(kept[2].time) - DateTime::UtcNow()).TotalHours(), 30 * 24, 1);

    PushNotificationManager ofNextRun;
    EXPECT_TRUE(LocalNotificationsStandIn(Folders::Home() / "backend").notifications.empty());
}

TEST_F(OutsideServicesTest, WhatIsSwitchedOffOrBlankStaysSilent) {
    using enum PushNotificationChannelFlag;
    Manager().PushNotificationChannelMask.reset();
    auto schedule = [](const char* title) {
        Manager().ScheduleNotification(Racing, RacingRaceDone, 7, title, "Text", DateTime::UtcNow());
    };
    schedule("Not among the usual topics");
    Manager().SetPushNotificationChannelFlag(RacingRaceDone, true);
    schedule("  ");
    Manager().SetPushNotificationChannelFlag(Reminders, false);
    MVManagers::instance->OnPaused(true);
    EXPECT_TRUE(Scheduled().empty());
    schedule("Race over");
    EXPECT_EQ(Scheduled().size(), 1u);
    EXPECT_EQ(Manager().IsChannelEnabledNatively(RacingRaceDone), false);
}

TEST_F(OutsideServicesTest, AnalyticsAndAttributionStartExceptInDevelopment) {
    for (bool isDevelopment : {true, false}) {
        GameVersionHelper::GetVersionHelper().isDevelopment = isDevelopment;
        AppsFlyerInit::IsAppsFlyerInitialized = false;
        services.attribution = {};
        FirebaseInit::instance->object->DestroyNow();
        Object::Create("Analytics").Add<FirebaseInit>();
        Object::Create("Attribution").Add<AppsFlyerInit>();
        Ref<FacebookHandler> second = &Object::Create("Twin").Add<FacebookHandler>();
        Pass(1);
        AppsFlyerInit::SetAppsFlyerSessionTimeout(5);
        EXPECT_EQ(services.attribution.isStarted, !isDevelopment);
        EXPECT_EQ(services.attribution.leastSeconds, isDevelopment ? 0 : 300);
        EXPECT_EQ(FirebaseInit::instance->dependencyStatus == "Available", !isDevelopment);
        EXPECT_FALSE(second);
    }
    EXPECT_TRUE(services.social.IsInitialised());
}

TEST(NativeSettingsTest, APageGetsTheVersionAndNoBlanks) {
    struct Page : INativeSettingsProvider {
        std::map<std::string, std::string> settings;
        void SetSetting(const std::string& key, const std::string& value) override { settings[key] = value; }
    };
    auto page = std::make_unique<Page>();
    auto& settings = page->settings;
    NativeSettingsManager manager(std::move(page));
    manager.SetPlayerId(" ");
    EXPECT_EQ(settings.at("setting_version"), GameVersionHelper::GetVersionHelper().GetVersionString());
    EXPECT_EQ(settings.at("setting_last_player_sup_id"), "");
}
