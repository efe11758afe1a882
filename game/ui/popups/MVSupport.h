#pragma once
#include "engine/scene/assets/Assets.h"
#include "game/ui/popups/BasePopup.h"
#include <functional>

class InputField;
class LanguageBttn;
class LanguagePopup;
class Template;

// Ways to get help: mails to the support, and the code that brings back an account.
class MVSupport : public BasePopup {
public:
    enum class SupportTypes { Account, Transactions, Other };

    // onSignIn runs once a code has led back to its account.
    void SetPopUpPanel(bool set, bool showRecoveryCode, std::function<void()> onSignIn,
                       bool shouldShowLanguage);
    static std::string GetSupportEmail(SupportTypes type);

    void Bttn_SupportEmail(int type);
    void Bttn_OpenRecoveryCode();
    void Bttn_Language();

    static void OpenRecoveryCode(std::function<void()> onSignin);
    // Brings what is typed into the form ABCD-EFGH-IJKL-MNOP-QRST.
    static void OnInputChange(InputField& field);

private:
    static void OnSubmitRecoveryKey(const std::function<void()>& onSignin);
    static void CheckRecoveryKey(const std::string& code, const std::function<void()>& onSignin);
    void UpdateLanguageBttn();
    bool ShowMailButtons();

    static inline int _checkTimeSeconds = 2; // grows with each try

    AssetPtr<Template> _languagePopupTemplate;
    Ref<Object> _languagePopupParent, _recoveryCodeObj, _languageObj, _settingsObj, _supportTextObj;
    std::vector<Ref<Object>> _mailBttns; // one for each type
    Ref<LanguageBttn> _languageBttn;
    Ref<LanguagePopup> _currentLanguagePopup;
    std::function<void()> _onSignIn;

    SCENE_FIELDS(_languagePopupTemplate, _languagePopupParent, _recoveryCodeObj, _languageObj, _settingsObj,
                 _supportTextObj, _mailBttns, _languageBttn)
    SCENE_OPERATIONS(Bttn_SupportEmail, Bttn_OpenRecoveryCode, Bttn_Language)
};
ENUM_NAMES(MVSupport::SupportTypes, Account, Transactions, Other)
