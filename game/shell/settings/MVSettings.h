#pragma once
#include "engine/scene/Component.h"
#include "game/shell/Broadcasts.h"
#include "game/ui/MVMessageInstance.h"

enum class ExternalAuthentication;
class InputField;
class LanguageBttn;
class LanguagePopup;
class MVSupport;
class MVToggle;
class NativeSocialBttn;
class Text;

// The settings: options of the device, the language, and the player's account.
class MVSettings : public Component, public ILocalizationChanged {
public:
    static inline Ref<MVSettings> instance;

    // Shows the player record and the options as they are now.
    void SetUpCanvas();

    void Toggle_Sound();
    void Toggle_Music();
    void Toggle_ShowSpeedometer();
    void Toggle_DisableShadows();
    void Bttn_SetDistanceMeasure(int unit);
    void Bttn_LanguagePopup();
    void Bttn_Support();
    void Bttn_ChangeDisplayname();
    void Bttn_FacebookConnect();
    void Bttn_NativeSocialConnect();
    void Bttn_ViewTOS();
    void Bttn_ViewPP();
    void OpenCredits_bttn();
    void SignOut_bttn();
    void Bttn_DeleteUser();

    void OnLocalizationChanged() override { SetUpCanvas(); }
    void OnStarted() override;
    void OnDestroyed() override;

private:
    void UpdateLanguageBttn();
    void OnRecoveryCodeSucess();
    void ShowDistanceUnit();
    void ShowLogins();
    // After the account has got or lost a login.
    void Reload();
    void AskToDisconnect(ExternalAuthentication system, MessageIcons icon, const std::string& question,
                         const std::string& text);
    static void OnNativeError();
    void ShowTerms(bool pp, bool tos);
    void AskForName(const std::string& text);
    void OnChangeDisplayName();
    static void OnChangeDisplayNameError(const std::string& error);
    static void AskToTypeDelete(const std::string& text);
    static void Bttn_DeleteUserYesType();
    static void SignOut();

    Ref<Text> versionText, currentNicknameText, _tos_Accepted, _pp_Accepted, _friendID;
    Ref<Object> changeNicknameObj, alreadyChangedObj;
    Ref<MVToggle> _toggleSound, _toggleMusic, _toggleSpeedometer, _toggleShadows;
    Ref<MVSupport> support;
    Ref<LanguagePopup> _languagePopup;
    Ref<LanguageBttn> _languageBttn;
    Ref<NativeSocialBttn> _facebookSocialBttn, _nativeSocialBttn;
    std::optional<bool> previousFacebookConnected, previousNativeConnected;
    std::vector<Ref<Text>> distance_texts; // by DistanceUnit

    SCENE_FIELDS(support, versionText, currentNicknameText, _tos_Accepted, _pp_Accepted, _friendID,
                 changeNicknameObj, alreadyChangedObj, _toggleSound, _toggleMusic, _toggleSpeedometer,
                 _toggleShadows, _languagePopup, _languageBttn, distance_texts, _facebookSocialBttn,
                 _nativeSocialBttn)
    SCENE_OPERATIONS(Toggle_Sound, Toggle_Music, Toggle_ShowSpeedometer, Toggle_DisableShadows,
                     Bttn_SetDistanceMeasure, Bttn_Support, Bttn_LanguagePopup, Bttn_ChangeDisplayname,
                     Bttn_FacebookConnect, Bttn_NativeSocialConnect, Bttn_ViewTOS, Bttn_ViewPP,
                     OpenCredits_bttn, SignOut_bttn, Bttn_DeleteUser)
};
