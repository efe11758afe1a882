#include "game/backend/MVGameSparksHandler.h"
#include "engine/core/Device.h"
#include "engine/core/threads/MainQueue.h"
#include "engine/core/time/Clock.h"
#include "game/backend/BackendCall.h"
#include "game/backend/BackendEvents.h"
#include "game/backend/RequestRoad.h"
#include "game/backend/account/AccountRequests.h"
#include "game/backend/account/KillSwitch.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/backend/account/PlayerRegistration.h"
#include "game/backend/account/PolicyRequests.h"
#include "game/backend/account/PushedMessages.h"
#include "game/backend/account/SettingsLoad.h"
#include "game/backend/account/SignInRequests.h"
#include "game/backend/actions/CarRequests.h"
#include "game/backend/actions/GhostRequests.h"
#include "game/backend/actions/InboxRequests.h"
#include "game/backend/actions/NewCarRequests.h"
#include "game/backend/actions/OnboardingRequests.h"
#include "game/backend/actions/ProgressionRequests.h"
#include "game/backend/actions/RaceRequests.h"
#include "game/backend/actions/ShopRequests.h"
#include "game/backend/actions/SocialRequests.h"
#include "game/backend/actions/VideoRequests.h"
#include "game/core/MVManagers.h"
#include "game/core/MVTimeHandler.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/player/GSPlayer.h"
#include "services/Services.h"

REGISTER_COMPONENT(MVGameSparksHandler, DelayedActionHandler);

static constexpr int MaxTimeOuts = 4, MaxReconnects = 19;

// The managers read the settings from the start.
MVGameSparksHandler::MVGameSparksHandler()
    : killSwitch(Make<KillSwitch>(*this)), signIn(Make<SignInRequests>(*this)),
      account(Make<AccountRequests>(*this)), policies(Make<PolicyRequests>(*this)),
      playerLoad(Make<PlayerLoad>(*this)), settingsLoad(Make<SettingsLoad>(*this)),
      registration(Make<PlayerRegistration>(*this)), pushedMessages(Make<PushedMessages>(*this)),
      cars(Make<CarRequests>(*this)), newCars(Make<NewCarRequests>(*this)), races(Make<RaceRequests>(*this)),
      ghosts(Make<GhostRequests>(*this)), onboarding(Make<OnboardingRequests>(*this)),
      shop(Make<ShopRequests>(*this)), social(Make<SocialRequests>(*this)), inbox(Make<InboxRequests>(*this)),
      progression(Make<ProgressionRequests>(*this)), videos(Make<VideoRequests>(*this)),
      settings(Make<GameSparksMetaSettings>()), road(Make<RequestRoad>(*this)) {}

void MVGameSparksHandler::OnStarted() {
    BackendSdk& sdk = Services::Backend();
    sdk.onAvailability.Add(this,
                           [this](bool isAvailable) { killSwitch->OnGameSparksConnected(isAvailable); });
    sdk.onAuthentication.Add(this, [this](const std::string& id) { OnGameSparksAuthenticated(id); });
    sdk.onMessage.Add(
        this, [this](const PushedMessage& message) { pushedMessages->OnScriptMessageReceived(message); });
    KeepConnected();
}

// The watchdog asks for a lost connection only once a player was signed in.
void MVGameSparksHandler::KeepConnected() {
    if (MVManagers::shouldReconnect) Services::Backend().Connect();
    WaitForThrottled([this] { KeepConnected(); }, 1);
}

void MVGameSparksHandler::OnGameSparksAuthenticated(const std::string& playerId) {
    if (!IsGameSparksAuthenticated()) return;
    std::string former = std::exchange(lastPlayerId, playerId);
    if (!former.empty() && former != playerId) account->ForgetPlayerData();
    connectionText = "authenticated";
    onConnectionText.Raise();
    if (!killSwitch->IsPlayForbidden()) playerLoad->UpdatePlayerDetails();
}

bool MVGameSparksHandler::IsGameSparksAuthenticated() {
    BackendSdk& sdk = Services::Backend();
    return sdk.IsAuthenticated() && !sdk.UserId().empty();
}

bool MVGameSparksHandler::GameSparksReady() const {
    return Services::Backend().IsAvailable() && IsGameSparksAuthenticated();
}

bool MVGameSparksHandler::IsOnlineAndConnected() {
    if (!GameSparksReady() || Device::Reachability() == Device::Network::None || timeOutCount >= MaxTimeOuts)
        return false;
    reconnectCount = 0;
    return true;
}

bool MVGameSparksHandler::IsConnectedOrTell() {
    if (IsOnlineAndConnected()) return true;
    ShowCurrentlyNotConnectedMessage();
    return false;
}

void MVGameSparksHandler::ReconnectGameSparks() {
    double now = Clock::RealSeconds();
    if (!MVManagers::shouldReconnect || now <= lastReconnect + 1) return;
    if (reconnectCount >= MaxReconnects) {
        onUnreachable.Raise();
        if (reconnectCount < MaxReconnects) return; // somebody gave up
    }
    if (reconnectCount == 0) MVDebug::Log("Trying to reconnect.. " + std::to_string(now), MVLogType::GS);
    lastReconnect = now;
    ++reconnectCount;
    Services::Backend().Connect();
}

void MVGameSparksHandler::GiveUpReconnecting() {
    reconnectCount = -40; // the player is not disturbed again so soon
    Services::Backend().Disconnect();
}

void MVGameSparksHandler::OnReconnect() {
    Log::Plain("Reconnect! " + std::to_string(Clock::RealSeconds()));
    reconnectCount = timeOutCount = 0;
}

void MVGameSparksHandler::CheckConnection() {
    BackendCall call{BackendEvents::check_connection()};
    call.request.responseLimit = 1000;
    call.kind = BackendCall::Note;
    call.errorLog = MVLogType::NONE;
    call.onSuccess = [this](auto&) {
        timeOutCount = 0;
        playerLoad->CatchUp();
    };
    Send(std::move(call));
}

DateTime MVGameSparksHandler::GetCurrentTime() const {
    if (!gameSparksTime) return DateTime::UtcNow();
    return MVTimeHandler::ConvertEpoc(*gameSparksTime +
                                      int64_t(Clock::RealSeconds() - lastGSUpdateTime) * 1000);
}

void MVGameSparksHandler::SetServerTime(std::optional<int64_t> epoch) {
    gameSparksTime = epoch == -1 ? std::nullopt : epoch;
    lastGSUpdateTime = Clock::RealSeconds();
}

std::string MVGameSparksHandler::GetMyPlayerGSID() const { return myPlayer ? myPlayer->player_id : ""; }

void MVGameSparksHandler::UploadPlayerLog() {
    Send({.request = BackendEvents::upload_player_log(MVDebug::debugCurrentGUID.ToText(),
                                                      MVTimeHandler::ConvertToEpoc(MVDebug::debugCurrentTime),
                                                      MVDebug::LogStringsToJSON(MVDebug::defaultLog)),
          .errorLog = MVLogType::NONE,
          .kind = BackendCall::Note});
    MVDebug::Log("Upload player log now.", MVLogType::GS);
}

void MVGameSparksHandler::Send(BackendCall call) { road->Send(std::move(call)); }

void MVGameSparksHandler::WaitForThrottled(std::function<void()> action, float seconds) {
    MainQueue::After(int64_t(seconds * 1000), std::move(action), this);
}

void MVGameSparksHandler::CountTimeOut() {
    if (!IsOnlineAndConnected()) return ReconnectGameSparks();
    MVDebug::Log("Gamesparks had timeout  " + std::to_string(timeOutCount), MVLogType::GS, true);
    double now = Clock::RealSeconds();
    if (now > lastTimeOut + 10) timeOutCount = 0;
    lastTimeOut = now;
    if (++timeOutCount < MaxTimeOuts) return;
    MVDebug::Log("Timeouts: " + std::to_string(timeOutCount) + " disconnecting..", MVLogType::GS);
    Services::Backend().Disconnect();
    WaitForThrottled([this] { ReconnectGameSparks(); }, 0.1f);
    timeOutCount = 0;
    lastTimeOut = 0;
}
