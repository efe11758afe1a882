#pragma once
#include "engine/scene/Component.h"
#include "game/core/Broadcasts.h"

class LanguageBttn;
class LanguagePopup;
class LinkedLogins;
class MVMessageInstance;
class MVSupport;
class MVToggle;
class NotificationPopup;
class Text;

// The settings: options of the device, the language, and the player's account.
class MVSettings : public Component, public ILocalizationChanged {
public:
    static inline Ref<MVSettings> instance;

    // Shows the player record and the options as they are now.
    void SetUpCanvas();
    void SetNotificationsText();
    // After the account has changed; the screen follows if it is still there.
    static void ReloadPlayer(std::function<void()> onLoaded = {});
    // What an entry is good for.
    static void Explain(MVMessageInstance message);
    // The game's page in the settings of the operating system.
    static void GoToNativeSettings();

    void Toggle_Sound();
    void Toggle_Music();
    void Toggle_ShowSpeedometer();
    void Toggle_DisableShadows();
    void Bttn_SetDistanceMeasure(int distanceMeasure);
    void Bttn_LanguagePopup();
    void Bttn_NotificationPopup();
    void Bttn_Tracking() {} // this platform asks for no permission
    void Bttn_TrackingAbout();

    void Bttn_ChangeDisplayname();
    void SignOut_bttn();
    void Bttn_DeleteUser();

    void Bttn_Support();
    void OpenFeedback_bttn();
    void OpenWebsite_bttn();
    void Bttn_FacebookLink();
    void Bttn_ViewTOS() { ShowTerms(false, true); }
    void Bttn_ViewPP() { ShowTerms(true, false); }
    void OpenCredits_bttn();

    // For developers.
    void Bttn_ResetDriverProgression();
    void SetDebug(bool isOn);

    void OnLocalizationChanged() override { SetUpCanvas(); }
    void OnStarted() override;
    void OnDestroyed() override;

private:
    void ShowName();
    void UpdateLanguageBttn();
    void ShowDistanceUnit();
    void ShowLinks();
    static void OnRecoveryCodeSucess();
    void ShowTerms(bool pp, bool tos);

    Ref<Object> openViewer; // lies over all scenes, but must not outlast this one

    Ref<Text> versionText, currentNicknameText, _tos_Accepted, _pp_Accepted, _friendID, _notifications;
    Ref<Object> changeNicknameObj, alreadyChangedObj, _pushObj, _debugObj;
    Ref<Object> _feedbackObj, _websiteObj, _socialObj;
    Ref<Object> _trackingObj, _appleObj; // of other platforms
    Ref<MVToggle> _toggleSound, _toggleMusic, _toggleSpeedometer, _toggleShadows, _toggleDebug;
    Ref<LinkedLogins> logins;
    Ref<MVSupport> support;
    Ref<LanguagePopup> _languagePopup;
    Ref<LanguageBttn> _languageBttn;
    Ref<NotificationPopup> _notificationPopup;
    std::vector<Ref<Text>> distance_texts; // by DistanceUnit

    SCENE_FIELDS(versionText, currentNicknameText, _tos_Accepted, _pp_Accepted, _friendID, _notifications,
                 changeNicknameObj, alreadyChangedObj, _pushObj, _trackingObj, _appleObj, _toggleSound,
                 _toggleMusic, _toggleSpeedometer, _toggleShadows, logins, support, _languagePopup,
                 _languageBttn, _notificationPopup, distance_texts, _debugObj, _toggleDebug, _feedbackObj,
                 _websiteObj, _socialObj)
    SCENE_OPERATIONS(Toggle_Sound, Toggle_Music, Toggle_ShowSpeedometer, Toggle_DisableShadows,
                     Bttn_SetDistanceMeasure, Bttn_LanguagePopup, Bttn_NotificationPopup, Bttn_Tracking,
                     Bttn_TrackingAbout, Bttn_ChangeDisplayname, SignOut_bttn, Bttn_DeleteUser, Bttn_Support,
                     OpenFeedback_bttn, OpenWebsite_bttn, Bttn_FacebookLink, Bttn_ViewTOS, Bttn_ViewPP,
                     OpenCredits_bttn, Bttn_ResetDriverProgression, SetDebug)
};
