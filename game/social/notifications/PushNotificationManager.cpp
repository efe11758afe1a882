#include "game/social/notifications/PushNotificationManager.h"
#include "engine/core/threads/MainQueue.h"
#include "game/shell/MVDebug.h"
#include "game/shell/localization/LocalizationManager.h"
#include "services/Services.h"
#include "services/platform/NativeHelpers.h"
#include "services/platform/Notifications.h"

void PushNotificationManager::Start() {
    Services::PushMessaging().SetTokenListener([token = token](const std::string& newToken) {
        MainQueue::Post([=] {
            *token = newToken;
            MVDebug::Log("Got a push token", MVLogType::FIREB);
        });
    });
}

bool PushNotificationManager::IsRegisteredForNotifications() const {
    return Services::PushMessaging().IsRegistered();
}

std::vector<PushNotificationChannel> PushNotificationManager::GetChannels() {
    using enum PushNotificationChannelFlag;
    auto channel = [](PushNotificationChannelFlag flag, const char* id, const std::string& key,
                      const char* usual) {
        return PushNotificationChannel{
            flag, id, LocalizationManager::GetLozalizedString("notification", "channel_name_" + key, usual),
            LocalizationManager::GetLozalizedString("notification", "channel_description_" + key, usual)};
    };
    return {channel(Announcements, "01fb2bc4-932f-42e5-a1f4-0dfa8c45aef5", "announcements", "News"),
            channel(Racing, "0398cedb-34ca-4cda-a7b0-7a6c00b5d67a", "racing", "Racing"),
            channel(Social, "76ee8c75-d9a0-48a6-be03-c57439fd1911", "social", "Social"),
            channel(Reminders, "d638ef2c-cb2c-45ae-8575-004295cc16b7", "reminders", "Reminders")};
}

int& PushNotificationManager::Mask() {
    constexpr int AllChannels = 15;
    if (!PushNotificationChannelMask) PushNotificationChannelMask = AllChannels;
    return *PushNotificationChannelMask;
}

void PushNotificationManager::SetPushNotificationChannelFlag(PushNotificationChannelFlag flag, bool enabled) {
    Mask() = enabled ? Mask() | int(flag) : Mask() & ~int(flag);
}

static std::optional<bool> ReadAnswer(int answer) {
    return answer == 0 || answer == 1 ? std::optional(answer == 1) : std::nullopt;
}

std::optional<bool> PushNotificationManager::IsNotificationsEnabledNatively() const {
    if (!IsRegisteredForNotifications()) return false;
    return ReadAnswer(Services::NativeHelpers().isNotificationsEnabled());
}

std::optional<bool>
PushNotificationManager::IsChannelEnabledNatively(PushNotificationChannelFlag flag) const {
    for (const PushNotificationChannel& channel : GetChannels())
        if (channel.Flag == flag && IsRegisteredForNotifications())
            return ReadAnswer(Services::NativeHelpers().isNotificationChannelEnabled(channel.Id));
    return false;
}

void PushNotificationManager::ClearAllNotifications() { Services::LocalNotifications().CancelAll(); }
