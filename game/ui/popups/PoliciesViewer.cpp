#include "game/ui/popups/PoliciesViewer.h"
#include "engine/core/WhileAlive.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/text/Text.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/PolicyRequests.h"
#include "game/core/MVManagers.h"
#include "game/core/StringExtensions.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/storage/DownloadHelper.h"
#include "game/core/storage/JsonHelper.h"
#include "game/data/colors/ButtonColor.h"
#include "game/data/colors/ColorHandler.h"
#include "game/data/player/GSPlayer.h"
#include "game/ui/MVMessage.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/buttons/MVButton.h"
#include "game/ui/message/MessageTop.h"
#include "services/Services.h"
#include "services/backend/BackendSdk.h"

REGISTER_COMPONENT(PoliciesViewer);

static constexpr const char *IncludedFilenameTos = "serverfiles/policy_tos.json",
                            *IncludedFilenamePp = "serverfiles/policy_pp.json";
static constexpr int DownloadTimeoutSekunds = 8;
static constexpr double Patience = 10;

// A text that ships with the game.
struct IncludedGameFilePolicy {
    int version = -1;
    std::string data;

    FIELDS(version, data)
};

void PoliciesViewer::PopIn() {
    _popObj->transform.SetLocalScale({0.95f, 0.95f, 1});
    Tweens::Scale(*_popObj, 1, 0.2f).With(Ease::Spring).Unscaled();
    _messageTop->PopTopObj();
}

void PoliciesViewer::SetBack(bool set) { _back_Obj->SetActive(set); }
void PoliciesViewer::SetAccept(bool set) {
    constexpr float Margin = 46;
    _accept_Obj->SetActive(set);
    if (!set) _content->Parent()->GetRect().SetBottomInset(Margin); // the texts take its place
}

void PoliciesViewer::ShowTerms(bool accepted, bool pp, bool tos, bool signedIn) {
    IsShowingTerms = true;
    shownLast = this;
    _hasRetrivedTerms = false;
    isAccepted = accepted;
    isSignedIn = signedIn;
    _acceptBttn->SetColor(*MVManagers::instance->colorHandler->buttonColorGray);
    _acceptBttn->SetInteractable(false);
    _currentPP = {_pp_Text};
    _currentTOS = {_tos_Text};
    _pp_Text->object->SetActive(pp);
    _tos_Text->object->SetActive(tos);
    _pp_Text->SetText("");
    _tos_Text->SetText("");
    _termsLoader->SetActive(true);
    Request();
    Stop(watch);
    watch = Start(WatchIE());
}

void PoliciesViewer::Request() {
    _currentTOS.text.Drop();
    _currentPP.text.Drop();
    auto onAnswer = request.Only(this, &PoliciesViewer::OnGetPolicies);
    PolicyRequests& policies = *MVManagers::Backend().policies;
    if (isSignedIn)
        policies.PoliciesGet(isAccepted, true, onAnswer);
    else
        policies.PoliciesGet_NotSignedIn(false, onAnswer);
}

// Nobody is left before an empty page: before sign-in the texts are asked for again, later there is a way
// back.
Routine PoliciesViewer::WatchIE() {
    for (;;) {
        co_await RealSeconds{Patience};
        if (_hasRetrivedTerms) co_return;
        if (isSignedIn) co_return SetBack(true);
        Request();
    }
}

void PoliciesViewer::OnGetPolicies(bool signedIn, const Ptr<PolicyClass>& tos, const Ptr<PolicyClass>& pp) {
    ShowPolicy(_currentTOS, tos, signedIn, IncludedFilenameTos);
    ShowPolicy(_currentPP, pp, signedIn, IncludedFilenamePp);
}

void PoliciesViewer::LoadPolicyFromDisk(const char* includedFilename, OnPolicyLoaded onPolicyLoadedFromDisk) {
    LoadHelper::LoadStringFromAssert(includedFilename, [=](const std::string& json) {
        onPolicyLoadedFromDisk(JsonHelper::SafeDeserializeObject<IncludedGameFilePolicy>(json));
    });
}

void PoliciesViewer::ShowPolicy(Shown& shown, const Ptr<PolicyClass>& policy, bool signedIn,
                                const char* includedFilename) {
    shown.localVersion.reset();
    shown.policy = policy && !policy->url.empty() ? policy : nullptr;
    if (!shown.policy) return shown.label->SetText("");
    auto show =
        shown.text.Only(this, [this, &shown](const std::string& text, std::optional<int> localVersion) {
            shown.localVersion = localVersion;
            OnRetriveTerms(text, *shown.label);
        });
    LoadPolicyFromDisk(includedFilename, [=](const Ptr<IncludedGameFilePolicy>& included) {
        if (included && included->version == policy->version) return show(included->data, included->version);
        auto download =
            signedIn ? DownloadHelper::DownloadTextFromCdnOrUrlAsync(policy->url)
                     : DownloadHelper::DownloadTextFromCdnOrUrlAsync(policy->url, DownloadTimeoutSekunds);
        download.Then([=](const Task<std::string>& task) {
            std::string text = task.HasValue() ? task.Value() : "";
            if (!signedIn && text.empty() && included) return show(included->data, included->version);
            show(text, std::nullopt);
        });
    });
}

void PoliciesViewer::OnRetriveTerms(const std::string& text, Text& label) {
    label.SetText(text);
    Layout::Rebuild(*_content);
    _content->GetRect().SetAnchoredPosition({0, 0});
    _termsLoader->SetActive(false);
    if (StringExtensions::IsBlank(text)) return;
    _hasRetrivedTerms = true;
    EnableBttn();
}

void PoliciesViewer::EnableBttn() {
    _acceptBttn->SetColor(*MVManagers::instance->colorHandler->buttonColorOrange);
    _acceptBttn->SetInteractable(true);
}

void PoliciesViewer::Bttn_Accept_Terms() {
    if (!Services::Backend().IsAvailable() || !MVGameSparksHandler::IsGameSparksAuthenticated())
        return MVMessage::instance->ShowIssueBar();
    AcceptWithCallBack(WhileAlive(this, &PoliciesViewer::Bttn_Back));
}

// Of a text that the backend did not name, the player has what was accepted before.
static int VersionOf(const std::optional<int>& localVersion, const Ptr<PolicyClass>& policy,
                     const TimeStampedVersion PlayerPolicies::* accepted) {
    if (localVersion) return *localVersion;
    if (policy) return policy->version;
    auto player = MVManagers::MyPlayer();
    return player ? int((player->policies.*accepted).version) : -1;
}

void PoliciesViewer::AcceptWithCallBack(std::function<void()> callback) {
    _acceptBttn->SetInteractable(false);
    TooltipsHandler::HideTooltips();
    MVManagers::Backend().policies->PoliciesAccept(
        VersionOf(_currentPP.localVersion, _currentPP.policy, &PlayerPolicies::pp),
        VersionOf(_currentTOS.localVersion, _currentTOS.policy, &PlayerPolicies::tos), std::move(callback),
        WhileAlive(this, &PoliciesViewer::OnAcceptError));
}

void PoliciesViewer::OnAcceptError() {
    if (!object->IsActive()) return;
    EnableBttn();
    if (isSignedIn) SetBack(true);
    TooltipsHandler::ShowTooltip(Localized("quickrace_error"), *_accept_Obj)
        .SetAnchor(ToolTipAnchor::TOP)
        .SetOffset(60)
        .SetAutodisable(3)
        .Start();
}

void PoliciesViewer::Bttn_Back() {
    SetNotShowingTerms();
    object->Destroy();
}

void PoliciesViewer::OnDisabled() {
    if (shownLast == this) IsShowingTerms = false; // a newer viewer may be open already
}
