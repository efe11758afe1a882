#pragma once
#include <memory>
#include <optional>
#include <string>

// Notifications: reminders that the player gets while the game does not run, and the way for the backend's
// messages to reach the device.
class PushNotificationManager {
public:
    // Once the outside services are there.
    void Start();

    // By which the backend reaches this device; empty until it is known. Never logged.
    const std::string& PushToken() const { return *token; }
    bool IsRegisteredForNotifications() const;
    // Which notifications the player wants, as bits.
    void SetPushNotificationChannelMask(int mask) { PushNotificationChannelMask = mask; }

    void ScheduleAllLocalNotifications() {}
    void ClearAllNotifications();

private:
    const std::shared_ptr<std::string> token = std::make_shared<std::string>();
    std::optional<int> PushNotificationChannelMask;
};
