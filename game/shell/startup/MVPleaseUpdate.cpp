#include "game/shell/startup/MVPleaseUpdate.h"
#include "engine/core/text/Culture.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "engine/ui/text/Text.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/KillSwitch.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/core/MVManagers.h"
#include "game/core/MVTimeHandler.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/player/GSPlayer.h"
#include "game/ui/MVMessage.h"
#include "game/ui/loading/MVSceneloader.h"
#include "game/ui/popups/MVSupport.h"
#include "services/Services.h"
#include "services/backend/BackendSdk.h"

REGISTER_COMPONENT(MVPleaseUpdate);

static constexpr double RecheckSeconds = 60;

static KillSwitch& Switch() { return *MVManagers::Backend().killSwitch; }

static bool IsBanned() { return Switch().killswitchOutdated == KillSwitchState::BANNED; }
static bool IsAway() { return Switch().killswitchOutdated == KillSwitchState::UNAVAILABLE; }
static bool IsOutdated() {
    return !IsBanned() && !IsAway() && Switch().killswitchOutdated != KillSwitchState::LOCKOUT;
}

void MVPleaseUpdate::OnStarted() {
    MVSceneloader::instance->ShowBackButton(false);
    ShowState();
}

void MVPleaseUpdate::ShowState() {
    _update_bttn->SetActive(IsOutdated());
    ShowReason();
    if (IsBanned()) ShowBanned();
    if (IsOutdated()) ShowOutdated();
    if (IsAway()) Start(WaitForService());
}

void MVPleaseUpdate::ShowReason() {
    _killSwitchText->SetText(IsBanned()     ? Localized("player_banned")
                             : IsOutdated() ? Localized("version_outdated")
                                            : Switch().killswitchString);
}

void MVPleaseUpdate::ShowBanned() {
    std::string text = Localized("player_banned");
    if (auto& ban = KillSwitch::playerBanned)
        text = FillText(Localized("player_banned_text"), ban->displayName,
                        MVTimeHandler::FormatDateTime(ban->ts, true), ban->reason);
    MVMessage::ShowMessage(Localized("player_banned"), text)
        .AddOk()
        .SetMessageIcon(MessageIcons::CHEATER)
        .SetForceMessage(true)
        .EnqeueMVMessageInstance();
}

void MVPleaseUpdate::ShowOutdated() {
    auto update = [] { Switch().OpenUpdateStore(); };
    MVMessage::ShowMessage(Localized("version_outdated"), Localized("version_outdated_newest"))
        .AddOk(update)
        .AddFunctionToBackBttn(update)
        .SetMessageIcon(MessageIcons::ALPHA)
        .SetForceMessage(true)
        .EnqeueMVMessageInstance();
}

void MVPleaseUpdate::Bttn_Update() { Switch().OpenUpdateStore(); }

void MVPleaseUpdate::Bttn_Background() {
    if (IsBanned()) ShowBanned();
}

void MVPleaseUpdate::Bttn_Support() { _support->SetPopUpPanel(true, false, {}, true); }

Routine MVPleaseUpdate::WaitForService() {
    _nextCheck = Clock::RealSeconds();
    KillSwitchState state;
    do {
        if (Clock::RealSeconds() > _nextCheck + RecheckSeconds) {
            if (Services::Backend().IsAvailable()) {
                _nextCheck = Clock::RealSeconds();
                Switch().CheckKillSwitchVersion();
            } else {
                Services::Backend().Connect();
            }
        }
        co_await Seconds{0.5};
        state = Switch().killswitchOutdated;
        ShowReason();
        if (Switch().IsPlayForbidden() && !IsAway()) {
            ShowState();
            co_return;
        }
    } while (state != KillSwitchState::UPTODATE && state != KillSwitchState::OUTDATED);
    Switch().sentKillSwitchAnalytics = false;
    MVManagers::Backend().playerLoad->FallBehind();
    MVManagers::shouldReconnect = true; // before the sign-up, which waits for the connection
    MVSceneloader::instance->ForceLoadSceneDisableBack(SCENES::MVSignUp);
}
