#include "game/ui/message/RequestProblem.h"
#include "game/shell/localization/LocalizationManager.h"
#include "game/shell/storage/LostAnswer.h"
#include "game/ui/MVMessage.h"
#include "services/backend/BackendSdk.h"

std::string RequestProblem::Reason(const BackendAnswer& answer, const std::string& refused) {
    if (refused.empty()) return Localized("quickrace_error");
    return answer.IsLost() ? Localized(LostAnswer::ReasonKey()) : refused;
}

void RequestProblem::Tell(const BackendAnswer& answer, const std::string& headline,
                          const std::string& refused) {
    if (answer.IsUnsent()) return;
    bool isOpen = answer.IsLost() && !refused.empty();
    MVMessage::ShowMessage(isOpen ? Localized(LostAnswer::HeadlineKey()) : headline, Reason(answer, refused))
        .AddOk()
        .SetMessageIcon(MessageIcons::ALPHA)
        .SetIsAnswer(true)
        .EnqeueMVMessageInstance();
}

void RequestProblem::TellBriefly(const BackendAnswer& answer) {
    if (!answer.IsUnsent()) MVMessage::instance->ShowIssueBar(Reason(answer));
}
