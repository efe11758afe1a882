#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>

// Messages that reach the device from outside, even while the game does not run.
class PushMessaging {
public:
    virtual ~PushMessaging() = default;

    // The token by which the backend reaches this device, told whenever it changes, on ANY thread. Secret.
    virtual void SetTokenListener(std::function<void(const std::string& token)> listener) = 0;
};

// Notifications that the game itself leaves with the operating system.
class LocalNotifications {
public:
    struct Channel {
        std::string id, name, description;
    };
    struct Notification {
        std::string channelId;
        std::optional<int> id; // one is chosen when none is given
        std::string title, text;
        std::string smallIcon, largeIcon;
        int64_t time = 0; // epoch milliseconds
    };

    virtual ~LocalNotifications() = default;

    virtual void RegisterChannel(const Channel& channel) = 0;
    virtual void Schedule(const Notification& notification) = 0;
    virtual void Cancel(int id) = 0;
    virtual void CancelAll() = 0;
};
