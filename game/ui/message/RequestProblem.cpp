/*
 * Sorts a failed answer into unsent, lost or refused and picks the words for it. Tell and
 * TellBriefly stay silent on unsent answers; Reason does not check for them, so its callers must.
 * A lost answer takes its words from LostAnswer, even when the caller gave a text for refusal.
 */
#include "game/ui/message/RequestProblem.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/storage/LostAnswer.h"
#include "game/ui/MVMessage.h"
#include "services/backend/BackendSdk.h"

std::string RequestProblem::Reason(const BackendAnswer& answer, const std::string& refused) {
    if (answer.IsLost()) return Localized(LostAnswer::Explain().reason);
    return refused.empty() ? Localized("quickrace_error") : refused;
}

static void ShowProblem(const std::string& headline, const std::string& text, const std::string& key = "") {
    MVMessage::ShowMessage(headline, text)
        .AddOk()
        .SetMessageIcon(MessageIcons::ALPHA)
        .SetIsAnswer(true)
        .SetMessageKey(key)
        .EnqeueMVMessageInstance();
}

void RequestProblem::Tell(const BackendAnswer& answer, const std::string& headline,
                          const std::string& refused) {
    if (answer.IsUnsent()) return;
    if (!answer.IsLost()) return ShowProblem(headline, Reason(answer, refused));
    LostAnswer lost = LostAnswer::Explain();
    // The key is the headline's untranslated id, so it does not change with the player's language.
    ShowProblem(Localized(lost.headline), Localized(lost.reason), lost.headline); // it goes with the issue
}

void RequestProblem::TellBriefly(const BackendAnswer& answer) {
    if (!answer.IsUnsent()) MVMessage::instance->ShowIssueBar(Reason(answer));
}
