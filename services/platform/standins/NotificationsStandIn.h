#pragma once
#include "services/platform/Notifications.h"
#include <vector>

class PushMessagingStandIn : public PushMessaging {
public:
    bool IsRegistered() const override { return true; }
    void SetTokenListener(std::function<void(const std::string&)> listener) override;
};

// Keeps what would be shown.
class LocalNotificationsStandIn : public LocalNotifications {
public:
    void RegisterChannel(const Channel& channel) override { channels.push_back(channel); }
    void Schedule(const Notification& notification) override;
    void Cancel(int id) override;
    void CancelAll() override { notifications.clear(); }

    std::vector<Channel> channels;
    std::vector<Notification> notifications;

private:
    int lastId = 0;
};
