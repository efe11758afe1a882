#include "game/shell/news/ConnectionNews.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/KillSwitch.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/race/DizivUzerController.h"
#include "game/social/MVSignin.h"
#include "game/ui/Cover.h"
#include "game/ui/MVMessage.h"
#include "game/ui/loading/MVSceneloader.h"

REGISTER_COMPONENT(ConnectionNews);

static constexpr const char* NotConnectedKey = "not_connected";

void ConnectionNews::OnStarted() {
    MVGameSparksHandler& backend = MVManagers::Backend();
    backend.onNotConnected.Add(this, ShowIssue);
    backend.onUnreachable.Add(this, LeadToSignUp);
    backend.killSwitch->onEnded.Add(this, EndPlay);
    backend.killSwitch->onOutdated.Add(this, AskToUpdate);
    MVManagers::instance->onReconnect.Add(
        this, [] { MVMessage::instance->RemoveMessagesWithKey(NotConnectedKey); });
}

void ConnectionNews::ShowIssue() {
    // The watchdog looks once a second.
    if (!MVManagers::Backend().IsOnlineAndConnected()) MVMessage::instance->SetIssue(true);
    MVMessage::instance->ShowIssueBar();
}

// A race needs no connection before its result is sent, and that is tried for a while.
static bool IsRaceRunning() {
    auto& race = DizivUzerController::instance;
    return race && !race->IsPaused();
}

void ConnectionNews::LeadToSignUp() {
    if (Cover::IsAny(Cover::Kind::QUESTION) || IsRaceRunning()) return;
    MVManagers::Backend().GiveUpReconnecting();
    MVSceneloader::instance->ForceLoadScene(SCENES::MVSignUp);
    MVMessage::instance->RemoveMessagesWithKey(NotConnectedKey);
    MVMessage::ShowMessage(Localized("not_connected"), Localized("not_connected_message"))
        .AddButton(Localized("reconnect"), {}, ButtonStyle::NORMAL)
        .SetMessageKey(NotConnectedKey)
        .SetMessageIcon(MessageIcons::ALPHA)
        .SetForceMessage(true)
        .EnqeueMVMessageInstance();
}

void ConnectionNews::EndPlay() { MVSignin::SetKillswitchOn(); }

void ConnectionNews::AskToUpdate() {
    MVMessage::ShowQuestion(Localized("version_outdated"), Localized("version_outdated_text"))
        .AddButton(
            Localized("update_now"), [] { MVManagers::Backend().killSwitch->OpenUpdateStore(); },
            ButtonStyle::NORMAL)
        .AddButton(Localized("wait"), {}, ButtonStyle::SMALL)
        .SetMessageIcon(MessageIcons::ALPHA)
        .EnqeueMVMessageInstance();
}
