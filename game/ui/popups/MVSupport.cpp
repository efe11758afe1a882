#include "game/ui/popups/MVSupport.h"
#include "engine/core/Device.h"
#include "engine/core/text/Culture.h"
#include "engine/core/text/Utf8.h"
#include "engine/core/threads/MainQueue.h"
#include "engine/net/Http.h"
#include "engine/scene/assets/Template.h"
#include "engine/ui/widgets/InputField.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/AccountRequests.h"
#include "game/backend/account/SignInRequests.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/settings/Configuration.h"
#include "game/core/settings/GameVersionHelper.h"
#include "game/core/storage/LostAnswer.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/player/GSPlayer.h"
#include "game/ui/MVMessage.h"
#include "game/ui/loading/MVSceneloader.h"
#include "game/ui/popups/LanguageBttn.h"
#include "game/ui/popups/LanguagePopup.h"
#include "game/ui/widgets/MVInputfield.h"
#include "services/Services.h"
#include "services/backend/BackendSdk.h"
#include "services/platform/NativeHelpers.h"
#include <algorithm>

REGISTER_COMPONENT(MVSupport, BasePopup);

static constexpr size_t IdLength = 24;
static constexpr size_t DashPositions[] = {4, 9, 14, 19};

void MVSupport::SetPopUpPanel(bool set, bool showRecoveryCode, std::function<void()> onSignIn,
                              bool shouldShowLanguage) {
    if (set) {
        UpdateLanguageBttn();
        _recoveryCodeObj->SetActive(showRecoveryCode);
        _languageObj->SetActive(shouldShowLanguage);
        bool hasMail = ShowMailButtons();
        _settingsObj->SetActive(shouldShowLanguage && (hasMail || showRecoveryCode));
        _supportTextObj->SetActive(!shouldShowLanguage && hasMail);
        _onSignIn = std::move(onSignIn);
    }
    SetPopup(set);
}

// Those with an address; tells whether there are any.
bool MVSupport::ShowMailButtons() {
    bool hasAny = false;
    for (size_t type = 0; type < _mailBttns.size(); ++type) {
        bool hasAddress = !GetSupportEmail(SupportTypes(type)).empty();
        _mailBttns[type]->SetActive(hasAddress);
        hasAny |= hasAddress;
    }
    return hasAny;
}

std::string MVSupport::GetSupportEmail(SupportTypes type) {
    const Configuration& usual = Configuration::Get();
    const GameSparksMetaSettingsSupport& support = MVManagers::Settings()->support;
    auto choose = [](const std::string& address, const std::string& fallback) {
        return address.empty() ? fallback : address;
    };
    switch (type) {
    case SupportTypes::Transactions:
        return choose(support.transactions_support, usual.transactionsSupport);
    case SupportTypes::Other:
        return choose(support.other_support, usual.otherSupport);
    default:
        return choose(support.account_support, usual.accountSupport);
    }
}

void MVSupport::Bttn_SupportEmail(int type) {
    auto player = MVManagers::MyPlayer();
    std::string who = player ? player->PlayerDisplayName() + " " + player->uuid : "Not Logged in";
    std::string subject = "Kestrow Support " + std::string(NameOf(SupportTypes(type)));
    std::string body = "Player:" + who +
                       ". Version: " + GameVersionHelper::GetVersionHelper().GetVersionString() +
                       ".  Platform: Android";
    std::string link = "mailto:" + GetSupportEmail(SupportTypes(type)) + "?subject=" + Http::Encode(subject) +
                       "&body=" + Http::Encode(body);
    Log::Plain(link);
    Device::SetClipboard(link);
    Services::NativeHelpers().OpenAddress(link);
}

void MVSupport::Bttn_OpenRecoveryCode() {
    OpenRecoveryCode(_onSignIn);
    SetPopup(false);
}

void MVSupport::OpenRecoveryCode(std::function<void()> onSignin) {
    MVMessage::ShowQuestion(Localized("settings", "recovery_code"),
                            Localized("settings", "recover_code_message"))
        .AddButton(
            Localized("settings", "submit"), [=] { OnSubmitRecoveryKey(onSignin); }, ButtonStyle::NORMAL)
        .AddButton(Localized("settings", "cancel"), {}, ButtonStyle::SMALL)
        .SetInputField(Localized("settings", "recovery_code"), "", int(IdLength), OnInputChange)
        .SetForceMessage(true)
        .SetMessageIcon(MessageIcons::ALPHA)
        .EnqeueMVMessageInstance();
}

static std::u32string FormatCode(std::u32string_view typed) {
    auto isDash = [](char32_t letter) { return letter == U'-' || letter == U' '; };
    std::u32string code;
    for (char32_t letter : typed) {
        if (std::ranges::find(DashPositions, code.size()) != std::end(DashPositions)) code += U'-';
        if (!isDash(letter)) code += letter;
    }
    return code.substr(0, IdLength);
}

void MVSupport::OnInputChange(InputField& field) {
    std::u32string typed = Utf8::Decode(Culture::Invariant().ToUpper(field.GetText()));
    std::string code = Utf8::Encode(FormatCode(typed));
    if (code == field.GetText()) return;
    // It stays behind the letter that it stood behind.
    size_t caret = FormatCode(typed.substr(0, size_t(field.Caret()))).size();
    field.SetText(code);
    field.SetCaret(int(caret));
}

void MVSupport::OnSubmitRecoveryKey(const std::function<void()>& onSignin) {
    std::string code = MVMessage::instance->inputField->GetInputField().GetText();
    MVSceneloader::instance->SetGenericLoading(true);
    constexpr int LongestWait = 10;
    int seconds = _checkTimeSeconds;
    _checkTimeSeconds = std::min(seconds + 1, LongestWait);
    MainQueue::After(seconds * 1000, [=] { CheckRecoveryKey(code, onSignin); });
}

void MVSupport::CheckRecoveryKey(const std::string& code, const std::function<void()>& onSignin) {
    auto onError = [=](const std::string& key) {
        std::string text = Localized(key);
        if (key == "recovery_code_notfound") text = FillText(text, code);
        LostAnswer lost = LostAnswer::Explain();
        MVMessage::ShowQuestion(Localized("settings", "recovery_code"), text)
            .AddOk()
            .SetForceMessage(true)
            .SetMessageKey(key == lost.reason ? lost.headline : "") // it goes with the issue
            .SetMessageIcon(MessageIcons::ALPHA)
            .EnqeueMVMessageInstance();
        MVSceneloader::instance->SetGenericLoading(false);
    };
    auto onSucces = [=](const std::string& username, const std::string& password) {
        auto onRefused = [=](const BackendAnswer& answer) {
            onError(answer.IsLost() ? LostAnswer::Explain().reason : "quickrace_error");
        };
        MVManagers::Backend().signIn->SigninUserPass(username, password, onSignin, onRefused);
        MVSceneloader::instance->SetGenericLoading(false);
    };
    MVManagers::Backend().account->CheckRecoveryKey(code, onSucces, onError);
}

void MVSupport::UpdateLanguageBttn() {
    _languageBttn->SetToLanguage(LocalizationManager::currentLanguage);
    _languageBttn->SetSelectedColor(true);
}

void MVSupport::Bttn_Language() {
    if (!_currentLanguagePopup) {
        _currentLanguagePopup =
            _languagePopupTemplate->Instantiate(_languagePopupParent.Get()).Get<LanguagePopup>();
        _currentLanguagePopup->SetBackBttnAction([this] { UpdateLanguageBttn(); });
    }
    _currentLanguagePopup->SetPopup(true);
}
