#include "game/shell/settings/AccountQuestions.h"
#include "engine/core/text/Culture.h"
#include "engine/ui/widgets/InputField.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/AccountRequests.h"
#include "game/backend/account/NameRules.h"
#include "game/backend/account/PlayerRegistration.h"
#include "game/core/ExtensionMethods.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/storage/LostAnswer.h"
#include "game/data/player/GSPlayer.h"
#include "game/shell/settings/MVSettings.h"
#include "game/ui/MVMessage.h"
#include "game/ui/loading/MVSceneloader.h"
#include "game/ui/message/RequestProblem.h"
#include "game/ui/widgets/MVInputfield.h"

static std::string TypedText() {
    return ExtensionMethods::Trim(MVMessage::instance->inputField->GetInputField().GetText());
}

// --- The name

static void OnChangeDisplayName(const std::function<void()>& onChanged);

static void ShowNameQuestion(const std::string& text, const std::function<void()>& onChanged) {
    MVMessage::ShowQuestion(Localized("change_nickname"), text)
        .AddButton(
            Localized("ok"), [=] { OnChangeDisplayName(onChanged); }, ButtonStyle::NORMAL)
        .AddButton(Localized("no"), {}, ButtonStyle::SMALL)
        .SetInputField(Localized("enter_displayname"), MVManagers::MyPlayer()->PlayerDisplayName(),
                       NameRules::lettersMax, NameRules::FilterField)
        .EnqeueMVMessageInstance();
}

static void OnChangeDisplayNameError(const std::string& error) {
    if (error.empty()) return; // the bar tells that there is no connection
    std::string reason = "displayname_not_unique";
    if (error == "Profanity") reason = "displayname_error";
    if (error == "error") reason = "quickrace_error";
    if (error == "lost") {
        reason = LostAnswer::Explain().reason;
        MVSettings::ReloadPlayer(); // when only the answer was lost, the name has changed all the same
    }
    auto message = MVMessage::ShowMessage(Localized("nickname"), Localized(reason));
    if (error == "Profanity") message.SetMessageIcon(MessageIcons::CHEATER);
    message.AddOk().EnqeueMVMessageInstance();
}

static void OnChangeDisplayName(const std::function<void()>& onChanged) {
    std::string name = TypedText();
    if (auto problem = NameRules::CheckFinalString(name))
        return ShowNameQuestion(Localized("change_nickname_text") + "\n" + *problem, onChanged);
    if (name == MVManagers::MyPlayer()->PlayerDisplayName()) return; // it would use up the only change
    MVManagers::Backend().registration->UpdatePlayerDisplayname(name, false, true, onChanged,
                                                                OnChangeDisplayNameError);
}

void AccountQuestions::AskForDisplayName(const std::function<void()>& onChanged) {
    ShowNameQuestion(Localized("change_nickname_text"), onChanged);
}

// --- Signing out

static void SignOut() {
    MVManagers::Backend().account->SignOut();
    MVManagers::instance->ResetHaveBeenConnected();
    MVSceneloader::instance->ForceLoadSceneDisableBack(
        SCENES::MVSignUp); // no other screen does without a player
}

void AccountQuestions::AskToSignOut() {
    std::string text = Localized("sign_out_question");
    if (!MVManagers::MyPlayer()->HasLinkedLogin())
        text = Localized("settings", "unlinked_warning") + "\n\n" + text;
    MVMessage::ShowQuestion(Localized("sign_out"), text)
        .AddButton(Localized("yes"), SignOut, ButtonStyle::SMALL)
        .AddButton(Localized("no"), {}, ButtonStyle::NORMAL)
        .EnqeueMVMessageInstance();
}

// --- Deleting

static MVMessageInstance DeleteQuestion(const std::string& text, void (*onDelete)()) {
    return MVMessage::ShowQuestion(Localized("delete_user"), text)
        .AddButton(Localized("delete_user"), onDelete, ButtonStyle::SMALL)
        .AddButton(Localized("cancel"), {}, ButtonStyle::NORMAL)
        .SetMessageIcon(MessageIcons::DELETE_RACE);
}

static void Bttn_DeleteUserYesType();

static void AskToTypeDelete(const std::string& remark) {
    constexpr int LongestAnswer = 20;
    DeleteQuestion(remark + FillText(Localized("delete_user_text2"), Localized("delete")),
                   Bttn_DeleteUserYesType)
        .SetInputField(Localized("delete_user"), "", LongestAnswer, {})
        .EnqeueMVMessageInstance();
}

static void Bttn_DeleteUserYes() { AskToTypeDelete(""); }
static void Bttn_DeleteUserNotCorrect() {
    AskToTypeDelete(FillText(Localized("typed_text_was_not"), Localized("delete")) + "\n\n");
}

static void Bttn_DeleteUserYesType() {
    Culture culture = Culture::Current();
    if (culture.ToLower(TypedText()) != culture.ToLower(Localized("delete")))
        return Bttn_DeleteUserNotCorrect();
    Log::Plain("Delete the user now!");
    MVManagers::Backend().account->DeletePlayer(
        {}, [](const BackendAnswer& answer) { RequestProblem::Tell(answer, Localized("delete_user")); });
}

void AccountQuestions::AskToDeleteUser() {
    DeleteQuestion(Localized("delete_user_text1"), Bttn_DeleteUserYes).EnqeueMVMessageInstance();
}
