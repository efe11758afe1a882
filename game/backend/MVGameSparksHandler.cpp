#include "game/backend/MVGameSparksHandler.h"
#include "engine/core/Device.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/threads/MainQueue.h"
#include "engine/core/time/Clock.h"
#include "engine/files/Guid.h"
#include "game/backend/BackendCall.h"
#include "game/backend/BackendEvents.h"
#include "game/backend/GSPlayer.h"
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
#include "game/data/BackendSettings.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/shell/GameVersionHelper.h"
#include "game/shell/MVManagers.h"
#include "game/shell/MVTimeHandler.h"
#include "services/Services.h"

REGISTER_COMPONENT(MVGameSparksHandler, DelayedActionHandler);

static constexpr int MaxTimeOuts = 4, MaxReconnects = 19;

struct MVGameSparksHandler::SentCall {
    BackendCall call;
    std::string userId;   // who was signed in
    Ptr<GSPlayer> record; // of whoever was loaded
    double start = Clock::RealSeconds();
    bool wasLost = false; // no answer came, and it was sent again

    bool HadRecord() const { return record && record->player_id == userId; }
    bool IsForAnybody() const { return call.request.type == "RegistrationRequest"; }
    // The time of two tries and what lies between them.
    bool MayWait() const { return !call.isAwaited || Clock::RealSeconds() < start + 17; }
};

BackendRequest StartBackendEvent(const char* code) {
    const GameVersionHelper& version = GameVersionHelper::GetVersionHelper();
    BackendRequest request("LogEventRequest");
    request.data = {{"appver", version.buildNumber},
                    {"appvermajor", version.gameVersionMajor},
                    {"appverminor", version.gameVersionMinor},
                    {"appverpatch", version.gameVersionPatch},
                    {"eventKey", code}};
    return request;
}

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
      settings(Make<GameSparksMetaSettings>()) {}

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
    call.isRepeated = false;
    call.isMissed = false;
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
          .isRepeated = false,
          .isMissed = false});
    MVDebug::Log("Upload player log now.", MVLogType::GS);
}

void MVGameSparksHandler::Send(BackendCall call) {
    constexpr int AwaitedLimit = 8000;
    if (call.isAwaited) call.timeOutTries = std::max(call.timeOutTries, 1);
    if (call.isForSure) call.timeOutTries = BackendCall::UntilAnswered;
    if (call.timeOutTries > 0 && call.request.responseLimit == BackendRequest::UsualLimit)
        call.request.responseLimit = AwaitedLimit;
    auto sent = std::make_shared<SentCall>(std::move(call), Services::Backend().UserId(), myPlayer);
    sent->call.request.mark = Guid::Random().ToText();
    if (!sent->call.isAwaited || CanSend(*sent)) return Send(sent);
    ShowCurrentlyNotConnectedMessage();
    auto end = [sent] {
        if (sent->call.onError) sent->call.onError(BackendAnswer({{"error", {{"error", "not_connected"}}}}));
    };
    MainQueue::After(0, end, this);
}

// A sign-in and what is asked before it need no player.
bool MVGameSparksHandler::CanSend(const SentCall& sent) {
    return sent.userId.empty() || sent.IsForAnybody() ? Services::Backend().IsAvailable()
                                                      : IsOnlineAndConnected();
}

void MVGameSparksHandler::Send(const std::shared_ptr<SentCall>& sent) {
    MVDebug::AddAPIRequest(sent->call.Name());
    if (sent->call.onSend) sent->call.onSend(sent->call.request);
    Services::Backend().Send(sent->call.request, WhileAlive(this, [this, sent](const BackendAnswer& answer) {
                                 OnAnswer(sent, answer);
                             }));
}

static bool IsThrottled(const BackendAnswer& answer) {
    return answer.Errors()["message"].Text().value_or("").find("Throttled") != std::string::npos;
}

static void LogErrors(const BackendCall& call, const BackendAnswer& answer) {
    if (call.errorLog != MVLogType::NONE)
        MVDebug::Log(call.Name() + " " + MaskedText(answer.Errors()), call.errorLog,
                     call.errorLog == MVLogType::GS);
}

void MVGameSparksHandler::OnAnswer(const std::shared_ptr<SentCall>& sent, const BackendAnswer& answer) {
    bool hasLeft = sent->HadRecord() && sent->userId != GetMyPlayerGSID();
    if (hasLeft && !sent->IsForAnybody()) return;
    if (answer.HasErrors()) return OnErrors(sent, answer);
    // The work may have been done at the first try. A record that has come since holds it already, and would
    // get it once more from the answer.
    bool isCounted = sent->wasLost && sent->record != myPlayer;
    if (sent->call.onSuccess) sent->call.onSuccess(answer);
    if (isCounted) playerLoad->UpdatePlayerDetails();
}

void MVGameSparksHandler::OnErrors(const std::shared_ptr<SentCall>& sent, const BackendAnswer& answer) {
    BackendCall& call = sent->call;
    if (call.logsRepeats) LogErrors(call, answer);
    bool isLost = answer.IsLost();
    if (isLost) CountTimeOut();
    if (IsThrottled(answer) && call.isRepeated && sent->MayWait()) {
        Repeat(sent);
        WasThrottled(call.operation);
        if (call.onThrottled) call.onThrottled();
        return;
    }
    if (isLost && call.timeOutTries > 0 && sent->MayWait()) {
        if (call.timeOutTries != BackendCall::UntilAnswered)
            MVDebug::Log(call.Name() + " retry: " + std::to_string(call.timeOutTries--), MVLogType::GS);
        sent->wasLost = true;
        return Repeat(sent);
    }
    if (call.isForSure) return Repeat(sent, 2);
    // What is refused now may have been done at a try whose answer was lost.
    if ((isLost || sent->wasLost) && call.isMissed) playerLoad->FallBehind();
    if (!call.logsRepeats) LogErrors(call, answer);
    if (call.onError) call.onError(answer);
}

// A request for one player must never reach another's account.
void MVGameSparksHandler::Repeat(const std::shared_ptr<SentCall>& sent, float seconds) {
    WaitForThrottled(
        [this, sent] {
            if (sent->IsForAnybody() || sent->userId == Services::Backend().UserId()) Send(sent);
        },
        seconds);
}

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

// The backend hears of it once it has had time to recover.
void MVGameSparksHandler::WasThrottled(const std::string& where) {
    MVDebug::Log("ERROR: was throttled - wait one second to try " + where + " again", MVLogType::GS, true);
    int64_t time = GetCurrentTime().ToEpoch();
    WaitForThrottled(
        [=, this] {
            Send({.request = BackendEvents::log_throttled(time, where),
                  .onSuccess =
                      [=](auto&) {
                          MVDebug::Log("Set Throttled flag in gamesparks timestamp was " +
                                           std::to_string(time),
                                       MVLogType::GS);
                      },
                  .errorLog = MVLogType::NONE,
                  .isRepeated = false,
                  .isMissed = false});
        },
        8);
}
