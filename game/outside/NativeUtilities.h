#pragma once
#include <string>

// What the operating system allows: 0 no, 1 yes, and 2 when asking has failed.
namespace NotificationUtilities {

int IsNotificationsEnabled();
int IsNotificationChannelEnabled(const std::string& channelId);

}

namespace ToastUtilities {

void ShowToast(const std::string& text);

}
