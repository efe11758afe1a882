#include "game/outside/PushNotificationManager.h"
#include "engine/core/text/Culture.h"
#include "game/core/MVDebug.h"
#include "game/core/StringExtensions.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/settings/MVLocalSettings.h"

template <class Action> static void LogIfItFails(const std::string& what, Action action) {
    try {
        action();
    } catch (const std::exception& error) {
        MVDebug::Log(what + " failed. Exception = " + error.what(), MVLogType::EXCEP, true);
    }
}

PushNotificationManager::PushNotificationManager()
    : PushNotificationProvider(std::make_unique<PushNotificationProviderAndroid>()) {
    if (MVLocalSettings::GetIngamePermissionForNotifications().value_or(false)) RegisterForNotifications();
    ClearAllNotifications();
}

void PushNotificationManager::RegisterForNotifications() {
    if (!IsRegisteredForNotifications()) PushNotificationProvider->RegisterForNotifications();
}

std::vector<PushNotificationChannel> PushNotificationManager::GetChannels() {
    using enum PushNotificationChannelFlag;
    auto channel = [](PushNotificationChannelFlag flag, const char* id, const std::string& key,
                      const char* usual, const std::string& icon,
                      std::vector<PushNotificationChannel::PushNotificationChannelSubject> subjects) {
        auto text = [&](const std::string& kind) {
            return LocalizationManager::GetLozalizedString("notification", kind + key, usual);
        };
        return PushNotificationChannel{
            flag,    id, text("channel_name_"), text("channel_description_"), "notification_icon_" + icon,
            subjects};
    };
    return {channel(Announcements, ChannelIdAnnouncements, "announcements", "News", "announcement",
                    {{AnnouncementNews}, {AnnouncementUpdates}}),
            channel(Racing, ChannelIdRacing, "racing", "Racing", "racing",
                    {{RacingRaceDone}, {RacingRaceBeaten}}),
            channel(Social, ChannelIdSocial, "social", "Social", "social", {}),
            channel(Reminders, ChannelIdReminders, "reminders", "Reminders", "reminder", {})};
}

std::optional<PushNotificationChannel>
PushNotificationManager::FindChannel(PushNotificationChannelFlag flag) {
    for (const PushNotificationChannel& channel : GetChannels())
        if (channel.Flag == flag) return channel;
    return {};
}

std::optional<std::string> PushNotificationManager::GetChannelIcon(PushNotificationChannelFlag flag) {
    auto channel = FindChannel(flag);
    return channel ? std::optional(channel->Icon) : std::nullopt;
}

int& PushNotificationManager::Mask() {
    constexpr int AllChannels = 15;
    if (!PushNotificationChannelMask) PushNotificationChannelMask = AllChannels;
    return *PushNotificationChannelMask;
}

void PushNotificationManager::SetPushNotificationChannelFlag(PushNotificationChannelFlag flag, bool enabled) {
    Mask() = enabled ? Mask() | int(flag) : Mask() & ~int(flag);
}

std::optional<bool> PushNotificationManager::IsNotificationsEnabledNatively() const {
    return IsRegisteredForNotifications() ? PushNotificationProvider->IsNotificationsEnabled() : false;
}

std::optional<bool>
PushNotificationManager::IsChannelEnabledNatively(PushNotificationChannelFlag flag) const {
    auto channel = FindChannel(flag);
    if (!channel || !IsRegisteredForNotifications()) return false;
    return PushNotificationProvider->IsChannelEnabled(channel->Id);
}

void PushNotificationManager::CreateChannels() {
    if (HasChannelsBeenCreated) return;
    LogIfItFails("CreateChannels", [this] {
        PushNotificationProvider->CreateChannels(GetChannels());
        HasChannelsBeenCreated = true;
    });
}

void PushNotificationManager::ScheduleNotification(PushNotificationChannelFlag flag,
                                                   std::optional<PushNotificationChannelFlag> subject,
                                                   std::optional<int> id, const std::string& title,
                                                   const std::string& body, DateTime fireTime) {
    auto channel = FindChannel(flag);
    bool isWanted = IsPushNotificationChannelFlagEnabled(flag) &&
                    (!subject || IsPushNotificationChannelFlagEnabled(*subject));
    if (!IsRegisteredForNotifications() || StringExtensions::IsBlank(title) ||
        StringExtensions::IsBlank(body) || !channel || !isWanted)
        return;
    CreateChannels();
    std::string what = FillText(
        "ScheduleNotification (channel={0}, channelSubject={1}, id={2}, title={3}, body={4}, fireTime={5})",
        int(flag), subject ? std::to_string(int(*subject)) : "", id ? std::to_string(*id) : "", title, body,
        Culture::Invariant().Format(fireTime, "yyyy-MM-dd HH:mm:ss"));
    LogIfItFails(what, [&] {
        PushNotificationProvider->ScheduleNotification(channel->Id, id, title, body, *GetChannelIcon(flag),
                                                       fireTime);
    });
}

void PushNotificationManager::ScheduleAllLocalNotifications() {
    for (int days : {3, 7, 30}) {
        std::string key = "missyou_days_" + std::to_string(days);
        ScheduleNotification(
            PushNotificationChannelFlag::Reminders, {}, {}, Localized("notification", key + "_title"),
            Localized("notification", key + "_body"), DateTime::UtcNow() + TimeSpan::FromDays(days));
    }
}

void PushNotificationManager::ClearAllNotifications() {
    if (IsRegisteredForNotifications())
        LogIfItFails("ClearAllNotifications", [this] { PushNotificationProvider->ClearAllNotifications(); });
}
