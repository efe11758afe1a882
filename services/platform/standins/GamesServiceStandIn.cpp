#include "services/platform/standins/GamesServiceStandIn.h"
#include "engine/core/threads/MainQueue.h"
#include "engine/files/Guid.h"
#include "engine/files/secrets/Credentials.h"
#include <utility>

static const std::string UserKey = "gamesServiceUser";

void GamesServiceStandIn::SignIn(bool mayPrompt, std::function<void(bool)> callback) {
    MainQueue::After(
        0,
        [=, this] {
            isSignedIn = !refusesSignIn && (mayPrompt || Credentials::Get(UserKey) == userId);
            if (isSignedIn) Credentials::Set(UserKey, userId);
            if (callback) callback(isSignedIn);
        },
        this);
}

void GamesServiceStandIn::GetServerCode(std::function<void(const std::string&)> callback) {
    code = isSignedIn && givesCodes ? Guid::Random().ToText() : "";
    MainQueue::After(0, [callback = std::move(callback), code = code] { callback(code); }, this);
}

bool GamesServiceStandIn::TakeCode(const std::string& text) {
    return !text.empty() && text == std::exchange(code, "");
}

void GamesServiceStandIn::ReportAchievement(const std::string& id, double percent,
                                            std::function<void(bool)> callback) {
    if (isSignedIn) achievements[id] = percent;
    MainQueue::After(
        0,
        [callback = std::move(callback), success = isSignedIn] {
            if (callback) callback(success);
        },
        this);
}

void GamesServiceStandIn::LoadFriends(std::function<void(const std::vector<Friend>&)> callback) {
    MainQueue::After(0, [callback = std::move(callback)] { callback({{"g-2000002", "Brakes"}}); }, this);
}
