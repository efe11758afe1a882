#include "game/backend/account/PushedMessages.h"
#include "engine/core/time/Clock.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/KillSwitch.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/backend/account/SettingsLoad.h"
#include "game/backend/actions/CarRequests.h"
#include "game/backend/actions/InboxRequests.h"
#include "game/backend/actions/RaceRequests.h"
#include "game/backend/actions/ShopRequests.h"
#include "game/backend/actions/SocialRequests.h"
#include "game/core/MVDebug.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/player/FriendLists.h"
#include "services/Services.h"
#include "services/backend/BackendSdk.h"
#include <cstring>

static constexpr double SecondsBetweenClosedRaces = 5;

void PushedMessages::OnScriptMessageReceived(const PushedMessage& message) {
    std::string key = message.data["key"].Text().value_or("");
    MVDebug::Log("Got GS message: " + key, MVLogType::GS);
    MVDebug::AddGameSparksMessage(key);
    if (!HandleByKey(key, message) && !(message.title.empty() && message.subtitle.empty()))
        TellPlayer(key, message);
}

bool PushedMessages::HandleByKey(const std::string& key, const PushedMessage& message) {
    if (key == "upload_log") {
        backend.UploadPlayerLog();
    } else if (key == "update_shop") {
        if (backend.settings->general_settings.enable_shop) backend.shop->GetShopInventory();
    } else if (key == "new_friend_request") {
        std::string sender = message.data["senderId"].Text().value_or("");
        if (sender.empty()) return true;
        FriendLists::AddToNewSocial(sender);
        backend.social->onFriendsLoaded.Raise();
        backend.social->GetPlayerFriendsList();
    } else if (key == "update_friends_list") {
        backend.social->GetPlayerFriendsList();
    } else if (key == "update_carlist") {
        backend.playerLoad->UpdateWithCars();
    } else if (key == "update_player") {
        MVDebug::Log("Update player now from message..", MVLogType::GS);
        backend.playerLoad->UpdatePlayerDetails();
    } else if (key == "update_killswitch") {
        backend.killSwitch->CheckKillSwitchVersion();
    } else if (key == "update_settings") {
        UpdateSettings();
    } else if (key == "update_private_messages") {
        backend.inbox->GetMessages(0);
    } else if (key == "clear_durable") {
        ClearDurablesFromGameSparks();
    } else if (key == "send_durable") {
        SendDurablesFromGameSparks();
    } else {
        return key == "ignore";
    }
    return true;
}

void PushedMessages::UpdateSettings() {
    MVDebug::Log("Update settings now from message..", MVLogType::GS);
    auto& settings = *backend.settings;
    if (settings.setFromGamesparks && settings.lastUpdateTime >= Clock::RealSeconds() + 0.5) return;
    settings.setFromGamesparks = false;
    backend.settingsLoad->UpdateSettings();
}

void PushedMessages::ClearDurablesFromGameSparks() {
    auto& queue = Services::Backend().durableQueue;
    MVDebug::Log("Try clear durable.. ", MVLogType::GS);
    queue.clear();
    MVDebug::Log("Cleared durable. Current count: " + std::to_string(queue.size()), MVLogType::GS);
}

void PushedMessages::SendDurablesFromGameSparks() {
    BackendSdk& sdk = Services::Backend();
    sdk.isDurableQueueRunning = true;
    MVDebug::Log("Try send durable.. ", MVLogType::GS);
    for (const BackendRequest& request : std::vector(sdk.durableQueue)) sdk.Send(request);
    MVDebug::Log("Sent durable. Current count: " + std::to_string(sdk.durableQueue.size()), MVLogType::GS);
}

// The id in "race/ID".
static std::optional<std::string> RaceOf(const std::string& link) {
    const std::string start = "race/";
    if (!link.starts_with(start) || link.find('/', start.size()) != std::string::npos) return {};
    return link.substr(start.size());
}

void PushedMessages::TellPlayer(const std::string& key, const PushedMessage& message) {
    if (key == "missing_car_data_update" || key == "car_cheat") backend.cars->GetCarList();
    bool isAboutEnd = key == "races_closed" || key == "race_toolbox_lost";
    if (isAboutEnd) {
        // Many races close at once; the player hears of it once.
        if (lastrace_closed + SecondsBetweenClosedRaces > Clock::Time()) return;
        lastrace_closed = Clock::Time();
    }
    std::optional<std::string> race = RaceOf(message.data["deeplink"].Text().value_or(""));
    if (race || isAboutEnd) backend.races->RenewList();
    onNews.Raise({.key = key,
                  .title = ConvertString(message.title),
                  .text = ConvertString(message.subtitle),
                  .leadsToRaces = race || message.extensionCode == "races_closed",
                  .race = race.value_or("")});
}

std::string PushedMessages::ConvertString(std::string s) {
    static constexpr std::pair<const char*, const char*> letters[] = {
        {"\u00C3\u00A6", "æ"}, {"\u00C3\u00B8", "ø"}, {"\u00C3\u00A5", "å"},
        {"\u00C3\u0086", "Æ"}, {"\u00C3\u0098", "Ø"}, {"\u00C3\u0085", "Å"}};
    for (auto& [broken, letter] : letters)
        for (size_t place; (place = s.find(broken)) != std::string::npos;)
            s.replace(place, std::strlen(broken), letter);
    return s;
}
