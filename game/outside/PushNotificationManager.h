#pragma once
#include "game/outside/PushNotificationProvider.h"

// Notifications: reminders that the player gets while the game does not run, and the way for the backend's
// messages to reach the device. What the operating system fails to do is logged, never raised.
class PushNotificationManager {
public:
    static constexpr auto ChannelIdAnnouncements = "01fb2bc4-932f-42e5-a1f4-0dfa8c45aef5",
                          ChannelIdRacing = "0398cedb-34ca-4cda-a7b0-7a6c00b5d67a",
                          ChannelIdSocial = "76ee8c75-d9a0-48a6-be03-c57439fd1911",
                          ChannelIdReminders = "d638ef2c-cb2c-45ae-8575-004295cc16b7";

    // Clears what an earlier run has left.
    PushNotificationManager();

    const std::string& PushToken() const { return PushNotificationProvider->PushToken(); }
    bool IsRegisteredForNotifications() const {
        return PushNotificationProvider->IsRegisteredForNotifications();
    }
    void RegisterForNotifications();

    // In the player's language.
    static std::vector<PushNotificationChannel> GetChannels();
    static std::optional<std::string> GetChannelIcon(PushNotificationChannelFlag flag);
    // Which channels the player wants, as bits. None until the backend tells it, or a flag is asked for.
    std::optional<int> PushNotificationChannelMask;
    void SetPushNotificationChannelMask(int mask) { PushNotificationChannelMask = mask; }
    bool IsPushNotificationChannelFlagEnabled(PushNotificationChannelFlag flag) { return Mask() & int(flag); }
    void SetPushNotificationChannelFlag(PushNotificationChannelFlag flag, bool enabled);
    // What the operating system allows; none when it cannot tell.
    std::optional<bool> IsNotificationsEnabledNatively() const;
    std::optional<bool> IsChannelEnabledNatively(PushNotificationChannelFlag flag) const;

    // Skipped when the player doesn't want the channel or the subject, or a text is blank.
    void ScheduleNotification(PushNotificationChannelFlag flag,
                              std::optional<PushNotificationChannelFlag> subject, std::optional<int> id,
                              const std::string& title, const std::string& body, DateTime fireTime);
    // The reminders after days away.
    void ScheduleAllLocalNotifications();
    void ClearAllNotifications();

private:
    static std::optional<PushNotificationChannel> FindChannel(PushNotificationChannelFlag flag);
    int& Mask();
    void CreateChannels();

    const std::unique_ptr<IPushNotificationProvider> PushNotificationProvider;
    bool HasChannelsBeenCreated = false;
};
