#include "game/backend/account/KillSwitch.h"
#include "engine/core/time/Clock.h"
#include "engine/files/Records.h"
#include "game/backend/BackendCall.h"
#include "game/backend/MVGameSparksAnalysis.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/PreLoginAction.h"
#include "game/core/MVManagers.h"
#include "game/core/settings/Configuration.h"
#include "game/core/settings/GameVersionHelper.h"
#include "services/Services.h"
#include "services/platform/NativeHelpers.h"

static constexpr double RecheckSeconds = 300;

bool KillSwitch::IsPlayForbidden() const {
    switch (killswitchOutdated) {
    case KillSwitchState::KILL:
    case KillSwitchState::UNAVAILABLE:
    case KillSwitchState::LOCKOUT:
    case KillSwitchState::BANNED:
        return true;
    default:
        return false;
    }
}

void KillSwitch::OnGameSparksConnected(bool isConnected) {
    if (!MVManagers::shouldReconnect) return;
    if (isConnected && (killswitchOutdated != KillSwitchState::UPTODATE ||
                        Clock::RealSeconds() > killswitchCheckTime + RecheckSeconds))
        CheckKillSwitchVersion();
    backend.connectionText = isConnected ? "connected" : "not_connected";
    backend.onConnectionText.Raise();
}

void KillSwitch::CheckKillSwitchVersion() {
    const GameVersionHelper& version = GameVersionHelper::GetVersionHelper();
    MVGameSparksAnalysis::SetPlayerVersion(version.buildNumber, version.versionString);
    backend.Send({.request = PreLoginAction("check_version", {{"player_version", version.gameVersion()},
                                                              {"player_build", version.buildNumber},
                                                              {"appvermajor", version.gameVersionMajor},
                                                              {"appverminor", version.gameVersionMinor},
                                                              {"appverpatch", version.gameVersionPatch},
                                                              {"version_string", version.versionString}}),
                  .operation = "CheckKillSwitchVersion",
                  .onError =
                      [this](auto& answer) {
                          // A lost answer leaves the last verdict standing.
                          if (!answer.IsLost() || killswitchOutdated == KillSwitchState::NOTSET)
                              Judge(answer.Errors());
                      },
                  .errorLog = MVLogType::NONE});
}

void KillSwitch::Judge(const Json& verdict) {
    currentKillSwitch = Records::FromJson<KillSwitchVersion>(verdict["version"]);
    if (verdict.Has("lockout")) {
        EndPlay(KillSwitchState::LOCKOUT, currentKillSwitch ? currentKillSwitch->lockout_text : "");
        return Report("lockout");
    }
    killswitchCheckTime = Clock::RealSeconds();
    int build = GameVersionHelper::GetVersionHelper().buildNumber;
    if (!currentKillSwitch) {
        killswitchOutdated = KillSwitchState::RECHECKLATER;
    } else if (!currentKillSwitch->is_available_android) {
        EndPlay(KillSwitchState::UNAVAILABLE, currentKillSwitch->available_text_android);
        Report("not_available");
    } else if (build < currentKillSwitch->lowest_version_android) {
        EndPlay(KillSwitchState::KILL);
        Report("kill");
    } else if (build >= currentKillSwitch->newest_version_android) {
        killswitchOutdated = KillSwitchState::UPTODATE;
    } else {
        if (killswitchOutdated != KillSwitchState::OUTDATED) onOutdated.Raise();
        killswitchOutdated = KillSwitchState::OUTDATED;
        Report("outdated");
    }
}

void KillSwitch::EndPlay(KillSwitchState state, const std::string& text) {
    killswitchOutdated = state;
    killswitchString = text;
    onEnded.Raise();
    Services::Backend().Disconnect();
}

void KillSwitch::OpenUpdateStore() const {
    std::string link = currentKillSwitch ? currentKillSwitch->update_link_android : "";
    Services::NativeHelpers().OpenAddress(link.empty() ? Configuration::Get().storePage : link);
}

// Once for each time that play is restricted.
void KillSwitch::Report(const char* type) {
    if (sentKillSwitchAnalytics || !backend.myPlayer) return;
    sentKillSwitchAnalytics = true;
    MVGameSparksAnalysis::KillSwitchOn(GameVersionHelper::GetVersionHelper().buildNumber,
                                       currentKillSwitch ? currentKillSwitch->lowest_version_android : -1,
                                       type);
}
