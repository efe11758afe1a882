#pragma once
#include "engine/core/time/DateTime.h"
#include "game/outside/PushNotificationChannel.h"
#include <memory>
#include <optional>

// What a platform offers for notifications.
class IPushNotificationProvider {
public:
    virtual ~IPushNotificationProvider() = default;

    // By which the backend reaches this device; empty until it is known. Never logged.
    virtual const std::string& PushToken() const = 0;
    virtual bool IsRegisteredForNotifications() const = 0;
    virtual void RegisterForNotifications() = 0;
    virtual void CreateChannels(const std::vector<PushNotificationChannel>& channels) = 0;
    // None when the operating system cannot tell.
    virtual std::optional<bool> IsChannelEnabled(const std::string& channelId) const = 0;
    virtual std::optional<bool> IsNotificationsEnabled() const = 0;
    virtual void ScheduleNotification(const std::string& channelId, std::optional<int> id,
                                      const std::string& title, const std::string& body,
                                      const std::string& customIcon, DateTime fireTime) = 0;
    virtual void ClearNotification(int id) = 0;
    virtual void ClearAllNotifications() = 0;
};

// This platform asks the player for no permission.
class PushNotificationProviderAndroid : public IPushNotificationProvider {
public:
    PushNotificationProviderAndroid();

    const std::string& PushToken() const override { return *token; }
    bool IsRegisteredForNotifications() const override { return true; }
    void RegisterForNotifications() override {}
    void CreateChannels(const std::vector<PushNotificationChannel>& channels) override;
    std::optional<bool> IsChannelEnabled(const std::string& channelId) const override;
    std::optional<bool> IsNotificationsEnabled() const override;
    void ScheduleNotification(const std::string& channelId, std::optional<int> id, const std::string& title,
                              const std::string& body, const std::string& customIcon,
                              DateTime fireTime) override;
    void ClearNotification(int id) override;
    void ClearAllNotifications() override;

private:
    const std::shared_ptr<std::string> token = std::make_shared<std::string>(); // its sender may outlive this
};
