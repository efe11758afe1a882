#include "game/shell/settings/MVSettings.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/text/Culture.h"
#include "engine/scene/Object.h"
#include "engine/ui/text/Text.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/backend/actions/ProgressionRequests.h"
#include "game/core/MVDebug.h"
#include "game/core/MVManagers.h"
#include "game/core/MVTimeHandler.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/settings/Configuration.h"
#include "game/core/settings/GameVersionHelper.h"
#include "game/core/settings/MVGraphicsHandler.h"
#include "game/core/settings/MVLocalSettings.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/colors/ButtonColor.h"
#include "game/data/colors/ColorHandler.h"
#include "game/data/player/GSPlayer.h"
#include "game/shell/debug/SubmitBug.h"
#include "game/shell/settings/AccountQuestions.h"
#include "game/shell/settings/LinkedLogins.h"
#include "game/shell/settings/NotificationPopup.h"
#include "game/ui/MVMessage.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/buttons/MVButton.h"
#include "game/ui/popups/LanguageBttn.h"
#include "game/ui/popups/LanguagePopup.h"
#include "game/ui/popups/MVSupport.h"
#include "game/ui/popups/PoliciesViewer.h"
#include "game/ui/popups/TextViewer.h"
#include "game/ui/widgets/MVToggle.h"
#include "services/Services.h"
#include "services/platform/NativeHelpers.h"

REGISTER_COMPONENT(MVSettings);

void MVSettings::OnStarted() {
    instance = this;
    _languagePopup->SetBackBttnAction([this] { UpdateLanguageBttn(); });
    MVManagers::Backend().playerLoad->onLoaded.Add(this, [this] { ShowName(); });
    SetUpCanvas();
}

void MVSettings::OnDestroyed() {
    TooltipsHandler::HideTooltips();
    MVLocalSettings::SaveSettings();
    if (openViewer) openViewer->Destroy();
}

void MVSettings::SetUpCanvas() {
    if (!MVManagers::MyPlayer()) return; // has signed out, and the screen is about to go
    const GSPlayer& player = *MVManagers::MyPlayer();
    const GameVersionHelper& version = GameVersionHelper::GetVersionHelper();
    ShowName();
    versionText->SetText(version.GetVersionString() +
                         (version.isDevelopment ? " " + version.versionString : ""));
    _friendID->SetText(player.uuid);
    Log::Plain("Setup canvas: " + Culture::Invariant().Format(MVLocalSettings::soundEffectVolume) + " " +
               (MVLocalSettings::showSpeedometer ? "True" : "False"));
    _toggleSound->SetMVToggle(MVLocalSettings::soundEffectVolume != 0, false);
    _toggleMusic->SetMVToggle(MVLocalSettings::musicVolume != 0, false);
    _toggleSpeedometer->SetMVToggle(MVLocalSettings::showSpeedometer, false);
    _toggleShadows->SetMVToggle(MVLocalSettings::disableShadows, false);
    _debugObj->SetActive(player.player_debug.can_open_debug);
    _toggleDebug->SetMVToggle(MVDebug::enableDebug, false);
    UpdateLanguageBttn();
    ShowDistanceUnit();
    ShowLinks();
    logins->Show();
    auto showDate = [](Text& label, int64_t epoch) {
        DateTime time = MVTimeHandler::ConvertEpoc(epoch).ToLocal();
        label.SetText(epoch == -1 ? Localized("not_accepted_yet")
                                  : FillText(Localized("accepted_on"), Culture::Current().LongDate(time)));
    };
    showDate(*_tos_Accepted, player.policies.tos.timeStamp);
    showDate(*_pp_Accepted, player.policies.pp.timeStamp);
    _pushObj->SetActive(MVManagers::Settings()->general_settings.enable_push_settings);
    SetNotificationsText();
}

void MVSettings::ShowName() {
    const GSPlayer& player = *MVManagers::MyPlayer();
    currentNicknameText->SetText(player.PlayerDisplayName());
    changeNicknameObj->SetActive(!player.has_changed_display_name);
    alreadyChangedObj->SetActive(player.has_changed_display_name);
}

void MVSettings::SetNotificationsText() {
    if (!_notifications) return;
    bool isEnabled =
        MVManagers::instance->PushNotificationManager->IsNotificationsEnabledNatively().value_or(true);
    _notifications->SetText(Localized("settings", isEnabled ? "push_notifications" : "notifications_off"));
}

void MVSettings::ReloadPlayer(std::function<void()> onLoaded) {
    MVManagers::Backend().playerLoad->UpdateWithCars([onLoaded = std::move(onLoaded)] {
        if (instance) instance->SetUpCanvas();
        if (onLoaded) onLoaded();
    });
}

void MVSettings::Explain(MVMessageInstance message) {
    TooltipsHandler::HideTooltips();
    message.AddOk().EnqeueMVMessageInstance();
}

void MVSettings::GoToNativeSettings() {
    MVDebug::Log("Open native settings", MVLogType::SETTINGS);
    Log::Guarded("the operating system's settings", [] { Services::NativeHelpers().OpenAppSettings(); });
}

// --- Options

void MVSettings::UpdateLanguageBttn() {
    _languageBttn->SetToLanguage(LocalizationManager::currentLanguage);
    _languageBttn->SetSelectedColor(true);
}

void MVSettings::ShowDistanceUnit() {
    ColorHandler& colors = *MVManagers::instance->colorHandler;
    for (size_t i = 0; i < distance_texts.size(); ++i) {
        bool isChosen = i == size_t(LocalizationManager::currentDistanceUnit);
        distance_texts[i]->SetAlpha(isChosen ? 1 : 0.4f);
        distance_texts[i]->object->GetInParents<MVButton>()->SetColor(isChosen ? *colors.buttonColorBlue
                                                                               : *colors.buttonColorGray);
    }
}

void MVSettings::Toggle_Sound() { MVLocalSettings::soundEffectVolume = _toggleSound->IsActive(); }

void MVSettings::Toggle_Music() {
    MVLocalSettings::musicVolume = _toggleMusic->IsActive();
    MVManagers::instance->mvSoundManager->PlayMusic(MUSICTYPE::LOBBY);
}

void MVSettings::Toggle_ShowSpeedometer() {
    MVLocalSettings::showSpeedometer = _toggleSpeedometer->IsActive();
}

void MVSettings::Toggle_DisableShadows() {
    MVLocalSettings::disableShadows = _toggleShadows->IsActive();
    MVGraphicsHandler::SetShadows(!MVLocalSettings::disableShadows);
}

void MVSettings::Bttn_SetDistanceMeasure(int distanceMeasure) {
    LocalizationManager::instance->SetDistanceUnit(DistanceUnit(distanceMeasure));
    ShowDistanceUnit();
}

void MVSettings::Bttn_LanguagePopup() { _languagePopup->SetPopup(true); }
void MVSettings::Bttn_NotificationPopup() { _notificationPopup->SetPopup(true); }
void MVSettings::Bttn_TrackingAbout() {
    Explain(MVMessage::ShowMessage(Localized("tracking"), Localized("tracking_message")));
}

// --- The account

void MVSettings::Bttn_ChangeDisplayname() {
    AccountQuestions::AskForDisplayName(WhileAlive(this, &MVSettings::SetUpCanvas));
}

void MVSettings::SignOut_bttn() { AccountQuestions::AskToSignOut(); }
void MVSettings::Bttn_DeleteUser() { AccountQuestions::AskToDeleteUser(); }

// --- Help, and things to read

void MVSettings::Bttn_Support() { support->SetPopUpPanel(true, true, OnRecoveryCodeSucess, false); }

void MVSettings::OnRecoveryCodeSucess() {
    ReloadPlayer([] {
        MVMessage::ShowMessage(
            Localized("recovery_code"),
            FillText(Localized("recover_code_success"), MVManagers::MyPlayer()->PlayerDisplayName()))
            .AddOk()
            .EnqeueMVMessageInstance();
    });
}

// A button without an address would do nothing.
void MVSettings::ShowLinks() {
    const Configuration& usual = Configuration::Get();
    bool hasFeedback =
        !MVManagers::Settings()->general_settings.feedback_link.empty() || !usual.bugReport.form.empty();
    _feedbackObj->SetActive(hasFeedback);
    _websiteObj->SetActive(!usual.webPage.empty());
    _socialObj->SetActive(!usual.socialPage.empty());
    _websiteObj->Parent()->SetActive(!usual.webPage.empty() || !usual.socialPage.empty());
}

void MVSettings::OpenFeedback_bttn() {
    std::string link = MVManagers::Settings()->general_settings.feedback_link;
    if (link.empty())
        SubmitBug::OpenBugLink();
    else
        MVManagers::OpenFacebooklink(link);
}

void MVSettings::OpenWebsite_bttn() { Services::NativeHelpers().OpenAddress(Configuration::Get().webPage); }
void MVSettings::Bttn_FacebookLink() { MVManagers::OpenFacebooklink(""); }

void MVSettings::ShowTerms(bool pp, bool tos) {
    PoliciesViewer& viewer = *MVMessage::instance->ShowTermsAndConditions();
    openViewer = viewer.object;
    viewer.ShowTerms(true, pp, tos, true);
    viewer.SetBack(true);
    viewer.SetAccept(false);
}

void MVSettings::OpenCredits_bttn() {
    LocalizationManager::GetCredits(WhileAlive(this, [this](const std::string& credits) {
        TextViewer& viewer = *MVMessage::instance->ShowCredits();
        openViewer = viewer.object;
        viewer.SetContent(Localized("credits"), credits);
    }));
}

void MVSettings::Bttn_ResetDriverProgression() {
    Log::Plain("Reset driver progression bttn");
    MVManagers::Backend().progression->ResetDriverProgression();
}

void MVSettings::SetDebug(bool isOn) {
    MVDebug::enableDebug = isOn;
    MVManagers::instance->SavePrefs();
}
