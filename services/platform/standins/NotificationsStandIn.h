#pragma once
#include "services/platform/Notifications.h"
#include <filesystem>
#include <vector>

class PushMessagingStandIn : public PushMessaging {
public:
    void SetTokenListener(std::function<void(const std::string&)> listener) override;
};

// Keeps what would be shown, in a file that outlives the run.
class LocalNotificationsStandIn : public LocalNotifications {
public:
    explicit LocalNotificationsStandIn(std::filesystem::path folder);

    void RegisterChannel(const Channel& channel) override { channels.push_back(channel); }
    void Schedule(const Notification& notification) override;
    void Cancel(int id) override;
    void CancelAll() override;

    std::vector<Channel> channels;
    std::vector<Notification> notifications;

private:
    void Save() const;

    const std::filesystem::path folder;
    int lastId = 0;
};
