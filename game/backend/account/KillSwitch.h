#pragma once
#include "engine/core/Event.h"
#include "engine/core/Fields.h"
#include "game/backend/BackendTopic.h"

enum class KillSwitchState { NOTSET, OUTDATED, KILL, UPTODATE, RECHECKLATER, UNAVAILABLE, LOCKOUT, BANNED };

// What the backend says of the game's versions.
struct KillSwitchVersion {
    int newest_version_android = 0, lowest_version_android = 0; // builds
    std::string lockout_text, available_text_android, update_link_android;
    bool is_available_android = false;

    FIELDS(newest_version_android, lowest_version_android, lockout_text, available_text_android,
           update_link_android, is_available_android)
};

struct PlayerBanned;

// Asks the backend whether this build may still be played.
class KillSwitch : public BackendTopic {
public:
    using BackendTopic::BackendTopic;

    static inline Ptr<PlayerBanned> playerBanned; // who was sent away last, and why

    KillSwitchState killswitchOutdated = KillSwitchState::NOTSET;
    std::string killswitchString;             // why play is over, where the backend says so
    Ptr<KillSwitchVersion> currentKillSwitch; // none until it has come
    bool sentKillSwitchAnalytics = false;     // cleared when play goes on

    Event<> onEnded;    // play is over, or over for another reason
    Event<> onOutdated; // a newer build is to be had

    // Also with an outdated build, which may still be played.
    bool KillSwitchActive() const {
        return IsPlayForbidden() || killswitchOutdated == KillSwitchState::OUTDATED;
    }
    bool IsPlayForbidden() const;

    void CheckKillSwitchVersion();
    void OnGameSparksConnected(bool isConnected);
    void OpenUpdateStore() const;
    // Stays away from the backend.
    void EndPlay(KillSwitchState state, const std::string& text = "");

private:
    void Judge(const Json& verdict);
    void Report(const char* type);

    double killswitchCheckTime = -1000;
};
