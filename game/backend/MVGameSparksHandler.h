#pragma once
#include "engine/core/Event.h"
#include "engine/core/time/DateTime.h"
#include "engine/files/Json.h"
#include "game/backend/Callback.h"
#include "game/core/CallbackOrders.h"
#include "game/core/DelayedActionHandler.h"

class AccountRequests;
class CarRequests;
class GhostRequests;
class InboxRequests;
class KillSwitch;
class NewCarRequests;
class OnboardingRequests;
class PlayerLoad;
class PlayerRegistration;
class PolicyRequests;
class ProgressionRequests;
class PushedMessages;
class RaceRequests;
class RequestRoad;
class SettingsLoad;
class ShopRequests;
class SignInRequests;
class SocialRequests;
class VideoRequests;
struct BackendCall;
struct GSPlayer;
struct GameSparksMetaSettings;
struct MetadataCollectionSettingsBackend;
struct PlayerDriverProgressionLevel;
struct PlayerStats;

// The game's way to its backend. It watches over the connection and keeps the backend's time; the requests
// are kept by topic. Found as MVManagers::Backend().
class MVGameSparksHandler : public DelayedActionHandler {
public:
    static constexpr int CallbackOrder = CallbackOrders::MVGameSparksHandler;

    MVGameSparksHandler();

    const Ptr<KillSwitch> killSwitch;
    const Ptr<SignInRequests> signIn;
    const Ptr<AccountRequests> account;
    const Ptr<PolicyRequests> policies;
    const Ptr<PlayerLoad> playerLoad;
    const Ptr<SettingsLoad> settingsLoad;
    const Ptr<PlayerRegistration> registration;
    const Ptr<PushedMessages> pushedMessages;
    const Ptr<CarRequests> cars;
    const Ptr<NewCarRequests> newCars;
    const Ptr<RaceRequests> races;
    const Ptr<GhostRequests> ghosts;
    const Ptr<OnboardingRequests> onboarding;
    const Ptr<ShopRequests> shop;
    const Ptr<SocialRequests> social;
    const Ptr<InboxRequests> inbox;
    const Ptr<ProgressionRequests> progression;
    const Ptr<VideoRequests> videos;

    // None while nobody is signed in. Each load brings a new record, so nobody keeps one.
    Ptr<GSPlayer> myPlayer;
    // Waits while the XP on screen still counts up to it.
    Ptr<PlayerDriverProgressionLevel> savedPlayerProgressionLevel;
    Ptr<PlayerStats> myPlayerStats;
    Ptr<GameSparksMetaSettings> settings;
    Ptr<MetadataCollectionSettingsBackend> backendSettingsForGameSparks; // none until it has come
    // Its key, for the sign-up screen.
    std::string connectionText;

    Event<> onConnectionText;
    Event<> onNotConnected; // the player has asked for something that needs the connection
    Event<> onUnreachable;  // after many vain attempts; whoever finds the player free may give up

    static bool IsGameSparksAuthenticated();
    bool GameSparksReady() const;
    bool IsOnlineAndConnected();
    void ShowCurrentlyNotConnectedMessage() { onNotConnected.Raise(); }
    // Asked before a question whose answer needs the connection; when it is false, the player has been told.
    // Awaited requests see to this themselves.
    bool IsConnectedOrTell();
    bool HasTimeouts() const { return timeOutCount > 0; }
    // Once a second at most, and not once play is over.
    void ReconnectGameSparks();
    void GiveUpReconnecting();
    void OnReconnect();
    void CheckConnection();

    // The backend's time: for all time stamps and countdowns.
    DateTime GetCurrentTime() const;
    // None or -1 when the backend doesn't tell it; then the device's clock is taken.
    void SetServerTime(std::optional<int64_t> epoch);

    // Empty without a player.
    std::string GetMyPlayerGSID() const;
    void UploadPlayerLog();

    // The one way for all requests; see RequestRoad.
    void Send(BackendCall call);
    // A request had no answer.
    void CountTimeOut();
    void WaitForThrottled(std::function<void()> action, float seconds);

    void OnStarted() override;

private:
    void KeepConnected();
    void OnGameSparksAuthenticated(const std::string& playerId);

    const Ptr<RequestRoad> road;
    std::string lastPlayerId; // who was signed in last
    std::optional<int64_t> gameSparksTime;
    double lastGSUpdateTime = 0;
    int timeOutCount = 0, reconnectCount = 0;
    double lastTimeOut = 0, lastReconnect = -1;
};
