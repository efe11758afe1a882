#include "game/social/PushNotificationManager.h"
#include "engine/core/MainQueue.h"
#include "game/shell/MVDebug.h"
#include "services/Services.h"
#include "services/platform/Notifications.h"

void PushNotificationManager::Start() {
    Services::PushMessaging().SetTokenListener([token = token](const std::string& newToken) {
        MainQueue::Post([=] {
            *token = newToken;
            MVDebug::Log("Got a push token", MVLogType::FIREB);
        });
    });
}

bool PushNotificationManager::IsRegisteredForNotifications() const {
    return Services::PushMessaging().IsRegistered();
}

void PushNotificationManager::ClearAllNotifications() { Services::LocalNotifications().CancelAll(); }
