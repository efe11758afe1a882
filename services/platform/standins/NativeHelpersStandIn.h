#pragma once
#include "services/platform/NativeHelpers.h"
#include <set>
#include <vector>

// What a desktop offers.
class NativeHelpersStandIn : public NativeHelpers {
public:
    int isNotificationsEnabled() override { return notifications; }
    int isNotificationChannelEnabled(const std::string& id) override {
        return blockedChannels.contains(id) ? 0 : notifications;
    }
    void showToast(const std::string& text) override;
    void OpenAppSettings() override { ++timesSettingsOpened; }
    void Share(const std::string& subject, const std::string& text) override;
    void CopyToClipboard(const std::string& text) override;
    bool OpenAddress(const std::string& address) override;

    int notifications = 1;
    std::set<std::string> blockedChannels; // by id
    int timesSettingsOpened = 0;
    std::vector<std::string> toasts;
};
