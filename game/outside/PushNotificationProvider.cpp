/*
 * Passes channels, schedules and cancellations on to the platform's local notifications, and keeps
 * the push token that the messaging service reports. The token comes through a listener set in the
 * constructor and is stored on the main queue. Questions about what is enabled get an integer from
 * the native side, which ReadAnswer turns into an optional.
 */
#include "game/outside/PushNotificationProvider.h"
#include "engine/core/threads/MainQueue.h"
#include "game/core/MVDebug.h"
#include "game/outside/NativeUtilities.h"
#include "services/Services.h"
#include "services/platform/Notifications.h"

PushNotificationProviderAndroid::PushNotificationProviderAndroid() {
    Services::PushMessaging().SetTokenListener([token = token](const std::string& newToken) {
        // The lambda holds the shared string and not the provider, so a late token still has a
        // place to go. Posting the write keeps it on the main queue's thread, and the log tells
        // only that a token came.
        MainQueue::Post([=] {
            *token = newToken;
            MVDebug::Log("Got a push token", MVLogType::FIREB);
        });
    });
}

void PushNotificationProviderAndroid::CreateChannels(const std::vector<PushNotificationChannel>& channels) {
    for (auto& channel : channels)
        Services::LocalNotifications().RegisterChannel({channel.Id, channel.Name, channel.Description});
}

// 1 is yes and 0 is no; any other number, such as -1, becomes nullopt, so an unknown answer is not
// taken for a refusal.
static std::optional<bool> ReadAnswer(int answer) {
    return answer == 0 || answer == 1 ? std::optional(answer == 1) : std::nullopt;
}

std::optional<bool> PushNotificationProviderAndroid::IsChannelEnabled(const std::string& channelId) const {
    return ReadAnswer(NotificationUtilities::IsNotificationChannelEnabled(channelId));
}

std::optional<bool> PushNotificationProviderAndroid::IsNotificationsEnabled() const {
    return ReadAnswer(NotificationUtilities::IsNotificationsEnabled());
}

void PushNotificationProviderAndroid::ScheduleNotification(const std::string& channelId,
                                                           std::optional<int> id, const std::string& title,
                                                           const std::string& body,
                                                           const std::string& customIcon, DateTime fireTime) {
    Services::LocalNotifications().Schedule(
        {channelId, id, title, body, "notificationicon", customIcon, fireTime.ToEpoch()});
}

void PushNotificationProviderAndroid::ClearNotification(int id) { Services::LocalNotifications().Cancel(id); }
void PushNotificationProviderAndroid::ClearAllNotifications() { Services::LocalNotifications().CancelAll(); }
