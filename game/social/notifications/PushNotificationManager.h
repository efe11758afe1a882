#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

// A kind of notifications, which the player and the operating system can each switch off.
struct PushNotificationChannel {
    enum class PushNotificationChannelFlag {
        None = 0,
        Announcements = 1,
        Racing = 2,
        Social = 4,
        Reminders = 8
    };

    PushNotificationChannelFlag Flag = PushNotificationChannelFlag::None;
    std::string Id; // with the operating system
    std::string Name, Description;
};
using PushNotificationChannelFlag = PushNotificationChannel::PushNotificationChannelFlag;

// Notifications: reminders that the player gets while the game does not run, and the way for the backend's
// messages to reach the device.
class PushNotificationManager {
public:
    // Once the outside services are there.
    void Start();

    // By which the backend reaches this device; empty until it is known. Never logged.
    const std::string& PushToken() const { return *token; }
    bool IsRegisteredForNotifications() const;

    // In the player's language.
    static std::vector<PushNotificationChannel> GetChannels();
    // Which channels the player wants, as bits. None until the backend tells it, or a flag is asked for.
    std::optional<int> PushNotificationChannelMask;
    void SetPushNotificationChannelMask(int mask) { PushNotificationChannelMask = mask; }
    bool IsPushNotificationChannelFlagEnabled(PushNotificationChannelFlag flag) { return Mask() & int(flag); }
    void SetPushNotificationChannelFlag(PushNotificationChannelFlag flag, bool enabled);
    // What the operating system allows; none when it cannot tell.
    std::optional<bool> IsNotificationsEnabledNatively() const;
    std::optional<bool> IsChannelEnabledNatively(PushNotificationChannelFlag flag) const;

    void ScheduleAllLocalNotifications() {}
    void ClearAllNotifications();

private:
    int& Mask();

    const std::shared_ptr<std::string> token = std::make_shared<std::string>();
};
