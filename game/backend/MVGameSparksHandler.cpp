#include "game/backend/MVGameSparksHandler.h"
#include "engine/core/Device.h"
#include "game/backend/GSPlayer.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/shell/GameVersionHelper.h"
#include "game/shell/MVTimeHandler.h"
#include "services/Services.h"
#include "services/backend/BackendSdk.h"

REGISTER_COMPONENT(MVGameSparksHandler, DelayedActionHandler);

// The managers read the settings from the start.
MVGameSparksHandler::MVGameSparksHandler() : settings(Make<GameSparksMetaSettings>()) {}

bool MVGameSparksHandler::IsGameSparksAuthenticated() {
    BackendSdk& sdk = Services::Backend();
    return sdk.IsAuthenticated() && !sdk.UserId().empty();
}

bool MVGameSparksHandler::GameSparksReady() const {
    return Services::Backend().IsAvailable() && IsGameSparksAuthenticated();
}

bool MVGameSparksHandler::IsOnlineAndConnected() {
    return GameSparksReady() && Device::Reachability() != Device::Network::None;
}

void MVGameSparksHandler::ReconnectGameSparks() { Services::Backend().Connect(); }

void MVGameSparksHandler::Send(const std::string& eventKey, const Json& attributes) {
    const GameVersionHelper& version = GameVersionHelper::GetVersionHelper();
    BackendRequest request("LogEventRequest");
    request.data = {{"appver", version.buildNumber},
                    {"appvermajor", version.gameVersionMajor},
                    {"appverminor", version.gameVersionMinor},
                    {"appverpatch", version.gameVersionPatch},
                    {"eventKey", eventKey}};
    for (auto& [name, value] : attributes.Members()) request.data[name] = value;
    Services::Backend().Send(std::move(request));
}

void MVGameSparksHandler::CheckConnection() { Send("check_connection", {}); }

void MVGameSparksHandler::SetGameSparksLanguage(const std::string& language) {
    Send("set_player_language", {{"language", language}});
}

void MVGameSparksHandler::UploadPlayerLog() {
    Send("upload_player_log", {{"session_id", MVDebug::debugCurrentGUID.ToText()},
                               {"start_time", MVTimeHandler::ConvertToEpoc(MVDebug::debugCurrentTime)},
                               {"log", MVDebug::LogStringsToJSON(MVDebug::defaultLog)}});
    MVDebug::Log("Upload player log now.", MVLogType::GS);
}

void MVGameSparksHandler::SetLastSeenAnnouncementTime() {
    if (myPlayer) myPlayer->latest_seen_announcement_time = GetCurrentTime().ToEpoch();
    Send("player_set_lastest_seen_announcement_time", {});
}
