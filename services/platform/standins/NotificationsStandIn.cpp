#include "services/platform/standins/NotificationsStandIn.h"
#include "engine/core/threads/Background.h"
#include "engine/files/Guid.h"

void PushMessagingStandIn::SetTokenListener(std::function<void(const std::string&)> listener) {
    Background::Run([listener = std::move(listener)]() -> std::optional<bool> {
        listener(Guid::Random().ToText());
        return true;
    });
}

void LocalNotificationsStandIn::Schedule(const Notification& notification) {
    if (notification.id) Cancel(*notification.id); // the later one takes its place
    notifications.push_back(notification);
    if (!notification.id) notifications.back().id = --lastId;
}

void LocalNotificationsStandIn::Cancel(int id) {
    std::erase_if(notifications, [&](const Notification& notification) { return notification.id == id; });
}
