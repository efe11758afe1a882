#include "services/platform/standins/NotificationsStandIn.h"
#include "engine/core/threads/Background.h"
#include "engine/files/Files.h"
#include "engine/files/Guid.h"
#include "engine/files/Json.h"

void PushMessagingStandIn::SetTokenListener(std::function<void(const std::string&)> listener) {
    Background::Run([listener = std::move(listener)]() -> std::optional<bool> {
        listener(Guid::Random().ToText());
        return true;
    });
}

static const std::string ScheduleFile = "notifications.json";

LocalNotificationsStandIn::LocalNotificationsStandIn(std::filesystem::path folder)
    : folder(std::move(folder)) {
    Json stored = Json::Parse(Files::ReadText(ScheduleFile, this->folder).value_or("")).value_or(Json());
    for (const Json& entry : stored.Items()) {
        auto text = [&](const char* key) { return entry[key].Text().value_or(""); };
        notifications.push_back({text("channel"), entry["id"].Int(), text("title"), text("text"),
                                 text("smallIcon"), text("largeIcon"), entry["time"].Int64().value_or(0)});
        lastId = std::min(lastId, entry["id"].Int().value_or(0));
    }
}

void LocalNotificationsStandIn::Save() const {
    Json stored = Json::MakeList();
    for (auto& [channel, id, title, text, smallIcon, largeIcon, time] : notifications)
        stored.Add({{"channel", channel},
                    {"id", id.value_or(0)},
                    {"title", title},
                    {"text", text},
                    {"smallIcon", smallIcon},
                    {"largeIcon", largeIcon},
                    {"time", time}});
    Files::WriteAside(ScheduleFile, stored.ToText(), folder);
}

void LocalNotificationsStandIn::Schedule(const Notification& notification) {
    if (notification.id) Cancel(*notification.id); // the later one takes its place
    notifications.push_back(notification);
    if (!notification.id) notifications.back().id = --lastId;
    Save();
}

void LocalNotificationsStandIn::Cancel(int id) {
    std::erase_if(notifications, [&](const Notification& notification) { return notification.id == id; });
    Save();
}

void LocalNotificationsStandIn::CancelAll() {
    if (!std::exchange(notifications, {}).empty()) Save();
}
