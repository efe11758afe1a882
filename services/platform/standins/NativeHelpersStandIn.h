#pragma once
#include "services/platform/NativeHelpers.h"
#include <vector>

// What a desktop offers.
class NativeHelpersStandIn : public NativeHelpers {
public:
    int isNotificationsEnabled() override { return notifications; }
    int isNotificationChannelEnabled(const std::string&) override { return notifications; }
    void showToast(const std::string& text) override;
    void OpenAppSettings() override { ++timesSettingsOpened; }
    void Share(const std::string& subject, const std::string& text) override;
    void CopyToClipboard(const std::string& text) override;
    bool OpenAddress(const std::string& address) override;

    int notifications = 1;
    int timesSettingsOpened = 0;
    std::vector<std::string> toasts;
};
