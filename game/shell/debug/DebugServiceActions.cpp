/*
 * Passes the panel's buttons on to the settings, social, account, permission, ad, notification and
 * camera code. The handlers share only the table of tested channels, which both the scheduling and
 * the status report walk through. The sign-in and account buttons check for their manager or
 * player first and do nothing without it, while the notification buttons count on MVManagers being
 * there.
 */
#include "game/shell/debug/DebugServiceActions.h"
#include "engine/core/text/Culture.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/AccountRequests.h"
#include "game/backend/account/SignInRequests.h"
#include "game/core/MVDebug.h"
#include "game/core/MVManagers.h"
#include "game/data/player/GSPlayer.h"
#include "game/outside/PushNotificationManager.h"
#include "game/outside/SocialManager.h"
#include "game/outside/iOSPermissions.h"
#include "game/shell/debug/DebugPanel.h"
#include "game/shell/settings/MVSettings.h"
#include "game/ui/IronSourceInit.h"
#include "services/Services.h"
#include "services/platform/DeviceCamera.h"
#include <algorithm>

REGISTER_COMPONENT(DebugServiceActions);

// One row per channel, each with an id of its own for its test notification. The order of the rows
// is the order in which they are due.
static constexpr struct {
    PushNotificationChannelFlag flag;
    const char* name;
    int testId;
} TestedChannels[] = {{PushNotificationChannelFlag::Announcements, "Announcements", 123},
                      {PushNotificationChannelFlag::Social, "Social", 456},
                      {PushNotificationChannelFlag::Reminders, "Reminders", 789},
                      {PushNotificationChannelFlag::Racing, "Racing", 101112}};

void DebugServiceActions::Bttn_OpenSettings() { MVSettings::GoToNativeSettings(); }

void DebugServiceActions::Bttn_SignInNaticeSocial() {
    if (SocialManager::instance) SocialManager::instance->TryAuthenticateAuthenticate(true, {}, {});
}

void DebugServiceActions::Bttn_ConnectSocial() {
    // Needs only MVManagers and no player, unlike the unlink buttons, which do nothing until
    // MyPlayer is there.
    if (MVManagers::instance) MVManagers::Backend().signIn->ConnectNativeSocial(false, true, false, {}, {});
}

void DebugServiceActions::Bttn_UnlinkNaticeSocial() {
    if (MVManagers::MyPlayer()) MVManagers::Backend().account->DisconnectNativeSocial({}, {});
}

void DebugServiceActions::Bttn_UnlinkFacebook() {
    if (MVManagers::MyPlayer())
        MVManagers::Backend().account->SocialDisconnectWithPassword(ExternalAuthentication::FB, {}, {});
}

void DebugServiceActions::Bttn_NativeSocialFriends() {
    if (SocialManager::instance) SocialManager::instance->GetNativeFriends();
}

void DebugServiceActions::Bttn_LinkApple() {
    // Makes no request: the error in the log is the whole action, here and in Bttn_UnlinkApple.
    MVDebug::Log("Cannot link to Apple on Android...", MVLogType::ERROR, true);
}

void DebugServiceActions::Bttn_UnlinkApple() {
    MVDebug::Log("Cannot unlink to Apple on Android...", MVLogType::ERROR, true);
}

void DebugServiceActions::Bttn_iOSPush() {
    // Closed first, which also lets the clock run again before the permission is asked for. The
    // tracking button leaves the panel open.
    DebugPanel::instance->OnCloseBug();
    iOSPermissions::AskPushNotifications();
}

void DebugServiceActions::Bttn_iOSTracking() { iOSPermissions::AskAppTracking(); }

void DebugServiceActions::Bttn_AdVideo() {
    IronSourceInit::OutputDebugInformation();
    IronSourceInit::ShowRewardedVideoButtonClicked(AdType::DOUBLE_TOOLBOX, "", {});
}

void DebugServiceActions::Bttn_CreateLocalNotification() {
    // Goes up by one per channel, so the four are due about 10, 11, 12 and 13 seconds from now.
    // Each text carries its own due time in UTC, to compare with the moment it shows up.
    for (int seconds = 10; auto& channel : TestedChannels) {
        DateTime time = DateTime::UtcNow() + TimeSpan::FromSeconds(seconds++);
        MVManagers::instance->PushNotificationManager->ScheduleNotification(
            channel.flag, std::nullopt, channel.testId, channel.name,
            "Should fire at " + Culture::Invariant().Format(time, "yyyy-MM-dd HH:mm:ss"), time);
    }
}

void DebugServiceActions::Bttn_RemoveLocalNotification() {
    MVManagers::instance->PushNotificationManager->ClearAllNotifications();
}

void DebugServiceActions::Bttn_NotificationStatus() {
    const PushNotificationManager& manager = *MVManagers::instance->PushNotificationManager;
    // Five entries in all, one for the main switch and one per channel. They are of kind SETTINGS,
    // so the log page shows them only while that kind is switched on.
    MVDebug::Log("Notification main handle. Natively enabled = " +
                     TruthText(manager.IsNotificationsEnabledNatively()),
                 MVLogType::SETTINGS);
    for (auto& channel : TestedChannels)
        MVDebug::Log(FillText("Notification channel {0}. Natively enabled = {1}", channel.name,
                              TruthText(manager.IsChannelEnabledNatively(channel.flag))),
                     MVLogType::SETTINGS);
}

void DebugServiceActions::Bttn_AchievementsReset() { SocialManager::AchievementsReset(); }
void DebugServiceActions::Bttn_AchievementsTest() { SocialManager::AchievementsTest(); }

// The camera service zooms, and has no locks, no lights and no exposure to set.
void DebugServiceActions::Bttn_CameraProperties() {
    const DeviceCamera& camera = Services::DeviceCamera();
    auto lenses = camera.Lenses();
    // The first rear lens counts; a device with several has only that one reported.
    auto rear = std::ranges::find(lenses, true, &DeviceCamera::Lens::isRear);
    // These stay empty when there is no rear lens, so the report then shows blanks instead of
    // False or 0.00.
    std::string id, supported, least, most, zoom;
    if (rear != lenses.end()) {
        // Two decimals, written the same whatever the device's language: 1.5 becomes 1.50.
        auto number = [](float value) { return Culture::Invariant().Format(value, "0.00"); };
        id = rear->id;
        supported = TruthText(false);
        least = number(rear->leastZoom);
        most = number(rear->mostZoom);
        // The camera's current zoom, not a property of the lens found above.
        zoom = number(camera.Zoom());
    }
    // The one value {1} fills five fields: the support for focus lock, flash, exposure lock, white
    // balance lock and torch.
    MVDebug::Log(FillText("Camera Properties:\nuniqueID = {0}\nfocusLockSupported = {1}\nfocusLock = \n"
                          "flashSupported = {1}\nflashMode = \nexposureLockSupported = {1}\nexposureLock = \n"
                          "whiteBalanceLockSupported = {1}\nwhiteBalanceLock = \ntorchSupported = {1}\n"
                          "torchEnabled = \nzoomRange: min={2}, max={3}\nzoomRatio = {4}\nexposureBias = \n"
                          "exposureRange: min=, max=\nfieldOfView: width=, height=\n",
                          id, supported, least, most, zoom));
}
