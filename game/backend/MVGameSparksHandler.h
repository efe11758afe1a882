#pragma once
#include "engine/core/DateTime.h"
#include "engine/files/Json.h"
#include "game/shell/CallbackOrders.h"
#include "game/shell/DelayedActionHandler.h"

struct GSPlayer;
struct GameSparksMetaSettings;

// The game's way to its backend.
class MVGameSparksHandler : public DelayedActionHandler {
public:
    static constexpr int CallbackOrder = CallbackOrders::MVGameSparksHandler;

    MVGameSparksHandler();

    Ptr<GSPlayer> myPlayer;
    Ptr<GameSparksMetaSettings> settings;

    static bool IsGameSparksAuthenticated();
    bool GameSparksReady() const;
    // Asked before whatever needs the connection.
    bool IsOnlineAndConnected();
    bool HasTimeouts() const { return timeOutCount > 0; }

    void ReconnectGameSparks();
    void OnReconnect() { timeOutCount = 0; }
    void CheckConnection();

    // The backend's time: for all time stamps and countdowns.
    DateTime GetCurrentTime() const { return DateTime::UtcNow(); }

    void SetGameSparksLanguage(const std::string& language);
    void UploadPlayerLog();
    // Now, on the record and at the backend.
    void SetLastSeenAnnouncementTime();

private:
    static void Send(const std::string& eventKey, const Json& attributes);

    int timeOutCount = 0;
};
