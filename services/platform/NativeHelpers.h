#pragma once
#include <string>

// Small things that only the operating system can do.
class NativeHelpers {
public:
    virtual ~NativeHelpers() = default;

    // 0 no, 1 yes, 2 the call failed.
    virtual int isNotificationsEnabled() = 0;
    virtual int isNotificationChannelEnabled(const std::string& id) = 0;

    virtual void showToast(const std::string& text) = 0;
    virtual void OpenAppSettings() = 0;
    virtual void Share(const std::string& subject, const std::string& text) = 0;
    virtual void CopyToClipboard(const std::string& text) = 0;
    // False, and a line in the log, for anything but http, https and mailto.
    virtual bool OpenAddress(const std::string& address) = 0;
};
