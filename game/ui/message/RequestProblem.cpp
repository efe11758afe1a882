#include "game/ui/message/RequestProblem.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/storage/LostAnswer.h"
#include "game/ui/MVMessage.h"
#include "services/backend/BackendSdk.h"

std::string RequestProblem::Reason(const BackendAnswer& answer, const std::string& refused) {
    if (refused.empty()) return Localized("quickrace_error");
    return answer.IsLost() ? Localized(LostAnswer::Explain().reason) : refused;
}

static void ShowProblem(const std::string& headline, const std::string& text) {
    MVMessage::ShowMessage(headline, text)
        .AddOk()
        .SetMessageIcon(MessageIcons::ALPHA)
        .SetIsAnswer(true)
        .EnqeueMVMessageInstance();
}

void RequestProblem::Tell(const BackendAnswer& answer, const std::string& headline,
                          const std::string& refused) {
    if (answer.IsUnsent()) return;
    if (!answer.IsLost() || refused.empty()) return ShowProblem(headline, Reason(answer, refused));
    LostAnswer lost = LostAnswer::Explain();
    ShowProblem(Localized(lost.headline), Localized(lost.reason));
}

void RequestProblem::TellBriefly(const BackendAnswer& answer) {
    if (!answer.IsUnsent()) MVMessage::instance->ShowIssueBar(Reason(answer));
}
