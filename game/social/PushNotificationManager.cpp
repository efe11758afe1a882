#include "game/social/PushNotificationManager.h"
#include "services/Services.h"
#include "services/platform/Notifications.h"

void PushNotificationManager::ClearAllNotifications() { Services::LocalNotifications().CancelAll(); }
