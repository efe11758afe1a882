#include "game/social/inbox/PrivateMessageButton.h"
#include "engine/core/text/Culture.h"
#include "engine/scene/Object.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/TextParser.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/actions/InboxRequests.h"
#include "game/core/MVManagers.h"
#include "game/core/MVTimeHandler.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/ToolboxContentAmount.h"
#include "game/data/colors/ButtonColor.h"
#include "game/data/colors/ColorHandler.h"
#include "game/data/player/GSPlayer.h"
#include "game/data/player/MVAnnouncementsAndMessages.h"
#include "game/progression/toolbox/content/ToolboxContent.h"
#include "game/social/inbox/MVShowAnnouncements.h"
#include "game/social/inbox/MessageReward.h"
#include "game/ui/buttons/MVButton.h"
#include "game/ui/loading/MVSceneloader.h"
#include "game/ui/message/RequestProblem.h"

REGISTER_COMPONENT(PrivateMessageButton);

static Ptr<Message> FindLoadedMessage(const std::string& id) {
    for (auto& message : MVManagers::instance->mvAnnouncementsAndMessages->currentMessages)
        if (!id.empty() && message->gsID() == id) return message;
    return nullptr;
}

static std::string FormatMessageDate(int64_t epoch) {
    DateTime time = MVTimeHandler::ConvertEpoc(epoch).ToLocal();
    const Culture& culture = Culture::Current();
    // Without words for the halves of the day, twelve hours would not tell morning from evening.
    bool countsTo24 = culture.Format(time, "tt").empty();
    return MVTimeHandler::FormatDateTime(epoch) + "  " +
           culture.Format(time, countsTo24 ? "HH:mm" : "hh:mm tt");
}

std::string PrivateMessageButton::ChangeString(std::string text) {
    const std::string mark = "[NAME]", name = Verbatim(MVManagers::MyPlayer()->PlayerDisplayName());
    for (size_t at = text.find(mark); at != std::string::npos; at = text.find(mark, at + name.size()))
        text.replace(at, mark.size(), name);
    return text;
}

void PrivateMessageButton::SetToPrivateMessage(const Message& message) {
    messageID = message.gsID();
    headline_text->SetText(message.name);
    message_text->SetText(ChangeString(message.message_text));
    isUnseenObj->SetActive(message.is_unseen);
    if (message.announcement_date != -1) date_text->SetText(FormatMessageDate(message.announcement_date));
    if (message.generic_reward) {
        Ptr<ToolboxContentAmount> content = message.generic_reward->ToToolboxContent();
        content->toolboxName.clear();
        _toolboxContent->object->SetActive(true);
        _toolboxContent->SetToLootContent(*content, "");
        ShowRewardState(message);
    }
    if (!message.choice.empty()) ShowChoice(message);
}

void PrivateMessageButton::HideUnseenMarker() { isUnseenObj->SetActive(false); }

void PrivateMessageButton::ShowRewardState(const Message& message) {
    collectedObj->SetActive(message.collected_at.has_value());
    claimObj->SetActive(!message.collected_at);
    if (!message.collected_at) return collectButton->SetHighlightColor();
    std::string gray = MVManagers::instance->colorHandler->buttonColorGray->baseColor.ToHex();
    std::string date = "<b>" + MVTimeHandler::FormatDateTime(*message.collected_at, true) + "</b>";
    collected_text->SetText("\n<color=#" + gray + ">" +
                            FillText(Localized("achievements", "claimed_at"), date));
}

void PrivateMessageButton::ShowChoice(const Message& message) {
    if (message.choice_taken == -1) {
        choiceObj->SetActive(true);
        yes_text->SetText(message.choice_accept_button);
        no_text->SetText(message.choice_decline_button);
    } else {
        collectedObj->SetActive(true);
        collected_text->SetText(message.choice_taken ? message.choice_accept_button
                                                     : message.choice_decline_button);
    }
}

void PrivateMessageButton::Answer(int choice) {
    if (!FindLoadedMessage(messageID)) return;
    MVManagers::Backend().inbox->SetPrivateMessageChoice(messageID, choice, RequestProblem::TellBriefly);
}

void PrivateMessageButton::Bttn_ClaimReward() {
    Ptr<Message> message = FindLoadedMessage(messageID);
    if (!message || message->collected_at) return;
    MVGameSparksHandler& backend = MVManagers::Backend();
    MVSceneloader::instance->SetGenericLoading(true);
    MVShowAnnouncements::instance->OnClaimReward();
    // The entry may be gone by the time of the answer.
    auto show = [message, entry = Ref<PrivateMessageButton>(this)](std::optional<int64_t> collectedAt) {
        message->collected_at = collectedAt;
        if (entry) entry->ShowRewardState(*message);
    };
    int64_t now = backend.GetCurrentTime().ToEpoch();
    show(now);
    auto onRefused = [show, &backend](const BackendAnswer& answer) {
        MVSceneloader::instance->SetGenericLoading(false);
        RequestProblem::TellBriefly(answer);
        show({});
        backend.inbox->GetMessages(0); // it may have been paid, and only the answer was lost
    };
    backend.inbox->CollectMessagesReward(
        messageID,
        [=, from = Ref<Object>(object)](const Ptr<GenericReward>& reward) {
            show(now);
            MessageReward::OnClaimReturn(reward, from);
        },
        onRefused);
}
