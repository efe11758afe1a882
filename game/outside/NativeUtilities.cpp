#include "game/outside/NativeUtilities.h"
#include "services/Services.h"
#include "services/platform/NativeHelpers.h"

template <class Question> static int AskNativeHelper(Question question) {
    constexpr int Undetermined = 2;
    NativeHelpers& helpers = Services::NativeHelpers();
    try {
        return question(helpers);
    } catch (const std::exception&) {
        return Undetermined;
    }
}

int NotificationUtilities::IsNotificationsEnabled() {
    return AskNativeHelper([](NativeHelpers& helpers) { return helpers.isNotificationsEnabled(); });
}

int NotificationUtilities::IsNotificationChannelEnabled(const std::string& channelId) {
    return AskNativeHelper(
        [&](NativeHelpers& helpers) { return helpers.isNotificationChannelEnabled(channelId); });
}

void ToastUtilities::ShowToast(const std::string& text) { Services::NativeHelpers().showToast(text); }
