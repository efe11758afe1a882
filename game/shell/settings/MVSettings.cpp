#include "game/shell/settings/MVSettings.h"
#include "engine/core/Culture.h"
#include "engine/scene/Object.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/InputField.h"
#include "game/backend/AccountRequests.h"
#include "game/backend/GSPlayer.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/PlayerLoad.h"
#include "game/backend/PlayerRegistration.h"
#include "game/backend/SignInRequests.h"
#include "game/data/MVCarHandler.h"
#include "game/shell/GameVersionHelper.h"
#include "game/shell/MVManagers.h"
#include "game/shell/MVSceneloader.h"
#include "game/shell/MVTimeHandler.h"
#include "game/shell/localization/LanguageBttn.h"
#include "game/shell/localization/LanguagePopup.h"
#include "game/shell/localization/LocalizationManager.h"
#include "game/shell/settings/MVGraphicsHandler.h"
#include "game/shell/settings/MVLocalSettings.h"
#include "game/shell/settings/MVSupport.h"
#include "game/shell/settings/PoliciesViewer.h"
#include "game/shell/settings/TextViewer.h"
#include "game/shell/sound/MVSoundManager.h"
#include "game/social/MVSignin.h"
#include "game/social/NativeSocialBttn.h"
#include "game/social/SocialManager.h"
#include "game/ui/MVMessage.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/widgets/MVInputfield.h"
#include "game/ui/widgets/MVToggle.h"

REGISTER_COMPONENT(MVSettings);

static std::string Words(const char* key) { return LocalizationManager::GetLozalizedString(key); }
static std::string TypedText() { return MVMessage::instance->inputField->GetInputField().GetText(); }

void MVSettings::OnStarted() {
    instance = this;
    _languagePopup->SetBackBttnAction([this] { UpdateLanguageBttn(); });
    SetUpCanvas();
}

void MVSettings::OnDestroyed() {
    TooltipsHandler::HideTooltips();
    MVLocalSettings::SaveSettings();
}

void MVSettings::SetUpCanvas() {
    const GSPlayer& player = *MVManagers::MyPlayer();
    currentNicknameText->SetText(player.PlayerDisplayName());
    versionText->SetText(GameVersionHelper::GetVersionHelper().GetVersionString());
    _friendID->SetText(player.uuid);
    _toggleSound->SetMVToggle(MVLocalSettings::soundEffectVolume != 0, false);
    _toggleMusic->SetMVToggle(MVLocalSettings::musicVolume != 0, false);
    _toggleSpeedometer->SetMVToggle(MVLocalSettings::showSpeedometer, false);
    _toggleShadows->SetMVToggle(MVLocalSettings::disableShadows, false);
    changeNicknameObj->SetActive(!player.has_changed_display_name);
    alreadyChangedObj->SetActive(player.has_changed_display_name);
    UpdateLanguageBttn();
    ShowDistanceUnit();
    ShowLogins();
    auto showDate = [](Text& label, int64_t epoch) {
        if (epoch != -1)
            label.SetText(FillText(Words("accepted_on"), MVTimeHandler::FormatDateTime(epoch, true)));
    };
    showDate(*_tos_Accepted, player.policies.tos.timeStamp);
    showDate(*_pp_Accepted, player.policies.pp.timeStamp);
}

void MVSettings::UpdateLanguageBttn() {
    _languageBttn->SetToLanguage(LocalizationManager::currentLanguage);
    _languageBttn->SetSelected(true);
}

void MVSettings::ShowDistanceUnit() {
    for (size_t i = 0; i < distance_texts.size(); ++i)
        distance_texts[i]->SetAlpha(i == size_t(LocalizationManager::currentDistanceUnit) ? 1 : 0.4f);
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

void MVSettings::Bttn_SetDistanceMeasure(int unit) {
    LocalizationManager::instance->SetDistanceUnit(DistanceUnit(unit));
    ShowDistanceUnit();
}

void MVSettings::Bttn_LanguagePopup() { _languagePopup->SetPopup(true); }

void MVSettings::Bttn_Support() {
    auto onSignIn = [self = Ref<MVSettings>(this)] {
        if (self) self->OnRecoveryCodeSucess();
    };
    support->SetPopUpPanel(true, true, onSignIn, false);
}

void MVSettings::OnRecoveryCodeSucess() {
    MVCarHandler::updateCarlist = true;
    MVManagers::Backend().playerLoad->UpdatePlayerDetails([self = Ref<MVSettings>(this)] {
        if (!self) return;
        self->SetUpCanvas();
        MVMessage::ShowMessage(Words("recovery_code"), FillText(Words("recover_code_success"),
                                                                MVManagers::MyPlayer()->PlayerDisplayName()))
            .AddButton(Words("ok"), {}, ButtonStyle::NORMAL)
            .EnqeueMVMessageInstance();
    });
}

// --- The name

void MVSettings::Bttn_ChangeDisplayname() {
    if (!MVMessage::IsShowingMessage()) AskForName(Words("change_nickname_text"));
}

void MVSettings::AskForName(const std::string& text) {
    auto filter = [](InputField& field) {
        std::string allowed = MVSignin::CheckString(field.GetText());
        if (allowed != field.GetText()) field.SetText(allowed);
    };
    MVMessage::ShowQuestion(Words("change_nickname"), text)
        .AddButton(
            Words("ok"), [this] { OnChangeDisplayName(); }, ButtonStyle::NORMAL)
        .AddButton(Words("no"), {}, ButtonStyle::SMALL)
        .SetInputField(Words("enter_displayname"), MVManagers::MyPlayer()->PlayerDisplayName(),
                       MVSignin::lettersMax, filter)
        .EnqeueMVMessageInstance();
}

void MVSettings::OnChangeDisplayName() {
    std::string name = TypedText();
    if (auto problem = MVSignin::CheckFinalString(name))
        return AskForName(Words("change_nickname_text") + "\n" + *problem);
    auto onComplete = [self = Ref<MVSettings>(this)] {
        if (self) self->SetUpCanvas();
    };
    MVManagers::Backend().registration->UpdatePlayerDisplayname(name, false, true, onComplete,
                                                                OnChangeDisplayNameError);
}

void MVSettings::OnChangeDisplayNameError(const std::string& error) {
    bool isRude = error == "Profanity";
    auto message = MVMessage::ShowMessage(Words("nickname"),
                                          Words(isRude ? "displayname_error" : "displayname_not_unique"));
    if (isRude) message.SetMessageIcon(MessageIcons::CHEATER);
    message.AddButton(Words("ok"), {}, ButtonStyle::NORMAL).EnqeueMVMessageInstance();
}

// --- Logins

void MVSettings::ShowLogins() {
    const GSPlayer& player = *MVManagers::MyPlayer();
    // The first drawing never moves anything.
    auto show = [](NativeSocialBttn& button, bool isConnected, std::optional<bool>& previous) {
        button.SetConnected(isConnected, !previous || *previous == isConnected);
        previous = isConnected;
    };
    auto* facebook = player.GetExternalAuthentication(ExternalAuthentication::FB);
    show(*_facebookSocialBttn, player.IsConnectedToFacebook() && (!facebook || facebook->active),
         previousFacebookConnected);
    show(*_nativeSocialBttn, player.GetNativeAuthentication() != nullptr, previousNativeConnected);
}

void MVSettings::Reload() {
    MVCarHandler::updateCarlist = true;
    MVManagers::Backend().playerLoad->UpdatePlayerDetails([self = Ref<MVSettings>(this)] {
        if (self) self->SetUpCanvas();
    });
}

void MVSettings::AskToDisconnect(ExternalAuthentication system, MessageIcons icon,
                                 const std::string& question, const std::string& text) {
    auto disconnect = [system, self = Ref<MVSettings>(this)] {
        MVManagers::Backend().account->SocialDisconnectWithPassword(system,
                                                                    [self] {
                                                                        if (self) self->Reload();
                                                                    },
                                                                    {});
    };
    MVMessage::ShowMessage(question, text)
        .AddButton(Words("disconnect"), disconnect, ButtonStyle::SMALL)
        .AddButton(Words("wait"), {}, ButtonStyle::NORMAL)
        .SetMessageIcon(icon)
        .EnqeueMVMessageInstance();
}

void MVSettings::Bttn_FacebookConnect() {
    TooltipsHandler::HideTooltips();
    const GSPlayer& player = *MVManagers::MyPlayer();
    auto* login = player.GetExternalAuthentication(ExternalAuthentication::FB);
    if (login && login->active) // a lost one is linked again
        return AskToDisconnect(ExternalAuthentication::FB, MessageIcons::FACEBOOK,
                               Words("disconnect_facebook"),
                               FillText(Words("disconnect_facebook_explained"), player.PlayerDisplayName()));
    MVManagers::Backend().signIn->FacebookConnect_bttn([self = Ref<MVSettings>(this)] {
        if (self) self->Reload();
    });
}

void MVSettings::Bttn_NativeSocialConnect() {
    const GSPlayer& player = *MVManagers::MyPlayer();
    std::string name = SocialManager::GetNativeExternalAuthenticationName();
    if (player.GetNativeAuthentication())
        return AskToDisconnect(ExternalAuthentication::GY, SocialManager::GetNativeIcon(),
                               FillText(Words("disconnect_x"), name),
                               FillText(Words("disconnect_x_explained"), name, player.PlayerDisplayName()));
    auto self = Ref<MVSettings>(this);
    if (!SocialManager::IsAuthenticated())
        return SocialManager::instance->TryAuthenticateAuthenticate(
            true,
            [self] {
                if (self) self->Bttn_NativeSocialConnect();
            },
            OnNativeError);
    MVManagers::Backend().signIn->ConnectNativeSocial(
        false, true, true,
        [self] {
            if (self) self->Reload();
        },
        OnNativeError);
}

void MVSettings::OnNativeError() {
    std::string name = SocialManager::GetNativeExternalAuthenticationName();
    MVMessage::ShowMessage(name, FillText(Words("link_account_native_error"), name))
        .AddButton(Words("ok"), {}, ButtonStyle::NORMAL)
        .SetMessageIcon(MessageIcons::ALPHA)
        .EnqeueMVMessageInstance();
}

// --- Texts to read

void MVSettings::ShowTerms(bool pp, bool tos) {
    PoliciesViewer& viewer = *MVMessage::instance->ShowTermsAndConditions();
    viewer.ShowTerms(true, pp, tos, true);
    viewer.SetBack(true);
    viewer.SetAccept(false);
}

void MVSettings::Bttn_ViewTOS() { ShowTerms(false, true); }
void MVSettings::Bttn_ViewPP() { ShowTerms(true, false); }

void MVSettings::OpenCredits_bttn() {
    LocalizationManager::GetCredits([](const std::string& credits) {
        if (instance) MVMessage::instance->ShowCredits()->SetContent(Words("credits"), credits);
    });
}

// --- Leaving

void MVSettings::SignOut_bttn() {
    MVMessage::ShowQuestion(Words("sign_out"), Words("sign_out_question"))
        .AddButton(Words("yes"), SignOut, ButtonStyle::SMALL)
        .AddButton(Words("no"), {}, ButtonStyle::NORMAL)
        .EnqeueMVMessageInstance();
}

void MVSettings::SignOut() {
    MVManagers::Backend().account->SignOut();
    MVManagers::instance->ResetHaveBeenConnected();
    MVSceneloader::instance->ForceLoadSceneDisableBack(SCENES::MVSignUp);
}

void MVSettings::Bttn_DeleteUser() {
    auto next = [] { AskToTypeDelete(FillText(Words("delete_user_text2"), Words("delete"))); };
    MVMessage::ShowQuestion(Words("delete_user"), Words("delete_user_text1"))
        .AddButton(Words("delete_user"), next, ButtonStyle::SMALL)
        .AddButton(Words("cancel"), {}, ButtonStyle::NORMAL)
        .SetMessageIcon(MessageIcons::DELETE_RACE)
        .EnqeueMVMessageInstance();
}

void MVSettings::AskToTypeDelete(const std::string& text) {
    constexpr int LongestAnswer = 20;
    MVMessage::ShowQuestion(Words("delete_user"), text)
        .AddButton(Words("delete_user"), Bttn_DeleteUserYesType, ButtonStyle::SMALL)
        .AddButton(Words("cancel"), {}, ButtonStyle::NORMAL)
        .SetMessageIcon(MessageIcons::DELETE_RACE)
        .SetInputField(Words("delete_user"), "", LongestAnswer, {})
        .EnqeueMVMessageInstance();
}

void MVSettings::Bttn_DeleteUserYesType() {
    Culture culture = Culture::Current();
    std::string wanted = Words("delete");
    if (culture.ToLower(TypedText()) == culture.ToLower(wanted))
        return MVManagers::Backend().account->DeletePlayer({});
    AskToTypeDelete(FillText(Words("typed_text_was_not"), wanted) + "\n\n" +
                    FillText(Words("delete_user_text2"), wanted));
}
