#include "game/social/MVSignin.h"
#include "engine/core/Clock.h"
#include "engine/core/Culture.h"
#include "engine/core/Device.h"
#include "engine/core/Utf8.h"
#include "engine/files/Credentials.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Object.h"
#include "engine/scene/Tween.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/TextureImage.h"
#include "game/backend/AccountRequests.h"
#include "game/backend/GSPlayer.h"
#include "game/backend/KillSwitch.h"
#include "game/backend/MVGameSparksAnalysis.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/PlayerLoad.h"
#include "game/backend/PlayerRegistration.h"
#include "game/backend/SettingsLoad.h"
#include "game/backend/SignInRequests.h"
#include "game/shell/GameVersionHelper.h"
#include "game/shell/MVDebug.h"
#include "game/shell/MVManagers.h"
#include "game/shell/MVSceneloader.h"
#include "game/shell/localization/LocalizationManager.h"
#include "game/shell/settings/MVSupport.h"
#include "game/shell/settings/PoliciesViewer.h"
#include "game/shell/sound/MVSoundManager.h"
#include "game/social/SiginLoadingCar.h"
#include "game/social/SocialManager.h"
#include "game/ui/MVMessage.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/buttons/ButtonColor.h"
#include "game/ui/buttons/MVButton.h"
#include "game/ui/loading/CustomLoadScreen.h"
#include "game/ui/widgets/MVInputfield.h"
#include "game/visuals/ColorHandler.h"
#include "services/Services.h"
#include "services/backend/BackendSdk.h"

REGISTER_COMPONENT(MVSignin);

static constexpr float SlowDownScale = 0.05f, BackgroundAlpha = 0.4f;
static constexpr double MaxNativeWaitTime = 5, TimeOutWait = 8;

static constexpr const char* LastSignInKey = "past_signin_method";
static constexpr const char* UsernameKey = "kestrow_un";
static constexpr const char* PasswordKey = "kestrow_pw";
static constexpr const char* LinkNativeKey = "kestrow_link_native";

void MVSignin::SetKillswitchOn() {
    MVManagers::shouldReconnect = false;
    if (MVSceneloader::instance->CurrentScene() != SCENES::MVPleaseUpdate)
        MVSceneloader::instance->ForceLoadSceneDisableBack(SCENES::MVPleaseUpdate);
}

MVSignin::SignInMethod MVSignin::LastSignIn() { return SignInMethod(Preferences::GetInt(LastSignInKey)); }
void MVSignin::SetLastSignin(SignInMethod method) { Preferences::SetInt(LastSignInKey, int(method)); }

// Earlier versions kept credentials among the preferences; they move at the first read.
static std::string Saved(const char* key) {
    std::string value = Credentials::Get(key);
    if (!value.empty() || !Preferences::Has(key)) return value;
    value = Preferences::GetText(key);
    if (Credentials::Set(key, value)) Preferences::Delete(key);
    return value;
}

std::string MVSignin::SavedUsername() { return Saved(UsernameKey); }
std::string MVSignin::SavedPassword() { return Saved(PasswordKey); }
void MVSignin::SetSavedUsername(const std::string& name) { Credentials::Set(UsernameKey, name); }
void MVSignin::SetSavedPassword(const std::string& password) { Credentials::Set(PasswordKey, password); }

bool MVSignin::AutomaticLinkNative() { return Preferences::GetInt(LinkNativeKey, 1) == 1; }
void MVSignin::SetAutomaticLinkNative(bool isAllowed) { Preferences::SetInt(LinkNativeKey, isAllowed); }

std::string MVSignin::CheckString(const std::string& text) {
    static const std::u32string allowed = [] {
        std::string letters = "abcdefghijklmnopqrstuvwxyzæøå1234567890-! äöé_'";
        return Utf8::Decode(letters + Culture::Invariant().ToUpper(letters));
    }();
    std::u32string kept;
    for (char32_t letter : Utf8::Decode(text))
        if (allowed.find(letter) != std::u32string::npos) kept += letter;
    return Utf8::Encode(kept);
}

std::optional<std::string> MVSignin::CheckFinalString(const std::string& text) {
    auto problem = [](const char* key) { return LocalizationManager::GetLozalizedString(key); };
    if (text.empty()) return problem("displayname_empty");
    size_t start = text.find_first_not_of(" \t\n"), end = text.find_last_not_of(" \t\n");
    std::string trimmed = start == std::string::npos ? "" : text.substr(start, end - start + 1);
    if (Utf8::Length(trimmed) < lettersMin) return problem("displayname_short");
    if (Utf8::Length(text) > lettersMax) return problem("displayname_long");
    return {};
}

void MVSignin::OnCreated() {
    instance = this;
    Services::Backend().onAuthentication.Add(this, [this](auto&) { OnAuthenticated(); });
    Clock::SetTimeScale(0.001f);
}

void MVSignin::OnDestroyed() {
    bool isReplaced = instance && instance != this;
    if (!startingUp && !isReplaced) Clock::SetTimeScale(1); // nobody else would end the slow motion
}

void MVSignin::OnStarted() {
    androidBttns->SetActive(true);
    MVGameSparksAnalysis::FirebaseSetCurrentScreen("MVSignUp");
    SetVersionTexts();
    Start(Startup());
    nicknameField->SetOnInputChange([this](InputField& field) { OnDisplayNameChange(field); });
    nicknameField->SetColor(MVManagers::instance->colorHandler->buttonColorBlue->baseColor);
    nicknameField->SetMaxTextLimit(lettersMax);
    Tweens::Value(this, Clock::TimeScale(), SlowDownScale, 1,
                  [this](float scale) {
                      if (!startingUp) Clock::SetTimeScale(scale);
                  })
        .Delay(0.1f)
        .With(Ease::QuadIn)
        .Unscaled();
    MVDebug::Log("Last signin " + std::string(NameOf(LastSignIn())));
}

void MVSignin::OnConnected() { connectionText->SetText(MVManagers::Backend().connectionText); }

void MVSignin::SetVersionTexts() {
    connectionText->SetText(MVManagers::instance ? MVManagers::Backend().connectionText : "");
    versionText->SetText(GameVersionHelper::GetVersionHelper().GetVersionString());
}

Routine MVSignin::Startup() {
    _tryingToSignIn = false;
    co_await Until{[] { return Device::Reachability() != Device::Network::None; }};
    co_await Until{[] { return Services::Backend().IsAvailable(); }};
    const KillSwitch& killSwitch = *MVManagers::Backend().killSwitch;
    co_await Until{[&] { return killSwitch.killswitchOutdated != KillSwitchState::NOTSET; }};
    MoveStartUpGraphics();
    if (killSwitch.IsPlayForbidden()) co_return;
    if (MVGameSparksHandler::IsGameSparksAuthenticated()) {
        co_await RealSeconds{0.2};
        co_return OnAuthenticated();
    }
    if (!shouldAutoSignInIfUserExists) ShowNewPlayerScreen();
    for (;; co_await RealSeconds{1}) {
        if (!shouldAutoSignInIfUserExists || _tryingToSignIn) continue;
        _tryingToSignIn = true;
        MVDebug::Log("Checking for user exsist ..");
        if (HasSavedAccount()) {
            TrySavedAccount();
        } else if (ShouldTryNative()) {
            co_await Until{[end = Clock::RealSeconds() + MaxNativeWaitTime] {
                return SocialManager::currentSignInStatus !=
                           SocialManager::SocialSignInStatus::TRYING_TO_SIGNIN ||
                       Clock::RealSeconds() >= end;
            }};
            MVDebug::Log("Try sign in native.");
            TryNative();
        } else {
            MVDebug::Log("Try sign in from device.");
            TryDevice();
        }
    }
}

bool MVSignin::HasSavedAccount() { return !SavedUsername().empty() && !SavedPassword().empty(); }

bool MVSignin::ShouldTryNative() {
    return (LastSignIn() == SignInMethod::None || LastSignIn() == SignInMethod::Native) &&
           SocialManager::currentSignInStatus != SocialManager::SocialSignInStatus::FAILED;
}

// Each attempt that fails leads to the next one.
void MVSignin::TrySavedAccount() {
    MVDebug::Log("Try sign in User / Pass.");
    MVManagers::Backend().signIn->SigninUserPass(SavedUsername(), SavedPassword(), {},
                                                 Later(&MVSignin::TryNative));
}

void MVSignin::TryNative() {
    if (!SocialManager::IsAuthenticated()) return TryDevice();
    MVManagers::Backend().signIn->ConnectNativeSocial(false, true, false, {}, Later(&MVSignin::TryDevice));
}

void MVSignin::TryDevice() {
    Callback<> tryAgain = [self = Ref<MVSignin>(this)] {
        if (self) Tweens::Call(self.Get(), 3, [self] { self->_tryingToSignIn = false; }).Unscaled();
    };
    MVManagers::Backend().signIn->CreateUserFromDevice("", Later(&MVSignin::OnSignIn), tryAgain, true,
                                                       Later(&MVSignin::OnDeviceAnswer));
}

void MVSignin::OnDeviceAnswer(std::optional<bool> playerExists) {
    if (!playerExists.value_or(false)) ShowNewPlayerScreen();
}

void MVSignin::OnAuthenticated() {
    const KillSwitch& killSwitch = *MVManagers::Backend().killSwitch;
    if (MVGameSparksHandler::IsGameSparksAuthenticated() &&
        killSwitch.killswitchOutdated != KillSwitchState::NOTSET && !killSwitch.IsPlayForbidden())
        StartWaitForPlayer();
}

void MVSignin::OnSignIn() {
    if (!MVGameSparksHandler::IsGameSparksAuthenticated()) return;
    SetFullScreenLoading(false);
    for (auto& screen : {createPlayerScreen, existingPlayerScreen, nicknameScreen, supportBttn})
        screen->SetActive(false);
    StartWaitForPlayer();
}

void MVSignin::StartWaitForPlayer() {
    Stop(waitForPlayer);
    waitForPlayer = Start(WaitForPlayer());
}

Routine MVSignin::WaitForPlayer() {
    createPlayerScreen->SetActive(false);
    supportBttn->SetActive(false);
    co_await WaitPatiently([] { return MVManagers::MyPlayer() != nullptr; }, "Time out waiting for player..");
    co_await WaitPatiently([] { return MVManagers::MyPlayer() && MVManagers::MyPlayer()->setFromGamesparks; },
                           "Time out waiting for player set from gamesparks..");
    Ptr<GSPlayer> player = MVManagers::MyPlayer();
    if (player->policies.pp.version == -1 || player->policies.tos.version == -1) co_return ShowPolicies();
    if (!player->HasDisplayName()) co_return ShowNicknameScreen(false);

    if (!startingUp) DriveOff();
    co_await Until{[this] { return Clock::RealSeconds() >= driveOffTime + 2; }};
    SetFullScreenLoading(true);
    co_await WaitPatiently(SettingsLoad::IsUpToDate, "Time out waiting for settings..");
    SetFullScreenLoading(false);
    MVSceneloader::instance->ForceLoadSceneDisableBack(SCENES::MVLobby, false, lobbyLoadScreen.Get());
}

Until MVSignin::WaitPatiently(std::function<bool()> isDone, const char* complaint) {
    return {[=, this, lastProgress = Clock::RealSeconds()]() mutable {
        if (isDone()) return true;
        if (Clock::RealSeconds() > lastProgress + TimeOutWait) {
            HandleTimeout();
            lastProgress = Clock::RealSeconds();
            Log::Plain(complaint);
        }
        return false;
    }};
}

void MVSignin::HandleTimeout() {
    Log::Plain(std::string("Handle timeout ! ") + (MVManagers::shouldReconnect ? "True" : "False"));
    MVManagers::instance->CheckNetwork();
    MVManagers::Backend().playerLoad->UpdatePlayerDetails();
}

void MVSignin::DriveOff() {
    startingUp = true;
    driveOffTime = Clock::RealSeconds();
    if (loadingCar) loadingCar->MoveDownAnimator([this] { MoveOutBackgroundGraphics(); });
    MVSoundManager::Play(&MVSoundManager::ss_DriveCar);
    Tweens::Value(nullptr, Clock::TimeScale(), 1, 0.5f, Clock::SetTimeScale).With(Ease::QuadInOut).Unscaled();
}

void MVSignin::ShowNewPlayerScreen() {
    PopInScreen(*createPlayerScreen);
    existingPlayerScreen->SetActive(false);
    supportBttn->SetActive(true);
    onCreatePlayer = nullptr;
    newPlayerBttn->SetHighlight(false);
    newPlayerBttnObj->SetActive(false);
    Tweens::Cancel(*newPlayerBttnObj);
    Tweens::Cancel(*newPlayerBackground);
    newPlayerBttnObj->transform.SetLocalScale({0, 0, 1});
    newPlayerBackground->SetAlpha(0);
    Tweens::Scale(*newPlayerBttnObj, 1, 0.2f).Delay(0.2f).With(Ease::Spring).Unscaled().OnStart([this] {
        newPlayerBttnObj->SetActive(true);
        MVSoundManager::Play(&MVSoundManager::ss_Pop);
        newPlayerBttn->SetHighlight(true);
    });
    newPlayerBackground->FadeTo(BackgroundAlpha, 0.15f).Delay(0.2f).With(Ease::QuadInOut).Unscaled();
}

bool MVSignin::CanAskBackend() const {
    bool can = Services::Backend().IsAvailable() && Device::Reachability() != Device::Network::None;
    if (!can) MVMessage::instance->ShowIssueBar();
    return can;
}

void MVSignin::Bttn_NewPlayer() {
    if (!CanAskBackend()) return;
    existingPlayerScreen->SetActive(false);
    createPlayerScreen->SetActive(false);
    supportBttn->SetActive(false);
    ShowPolicies();
}

void MVSignin::ShowPolicies() {
    policiesViewer->object->SetActive(true);
    policiesViewer->PopIn();
    policiesViewer->ShowTerms(false, true, true, false);
    policiesViewer->SetBack(!MVGameSparksHandler::IsGameSparksAuthenticated());
}

void MVSignin::HidePolicies() {
    policiesViewer->SetNotShowingTerms();
    policiesViewer->object->SetActive(false);
}

void MVSignin::Bttn_AcceptTerms() {
    if (!MVGameSparksHandler::IsGameSparksAuthenticated()) {
        HidePolicies();
        return ShowNicknameScreen(true);
    }
    policiesViewer->AcceptWithCallBack([self = Ref<MVSignin>(this)] {
        if (!self) return;
        self->HidePolicies();
        self->OnSignIn();
    });
}

void MVSignin::Bttn_BackPolicies() {
    if (MVGameSparksHandler::IsGameSparksAuthenticated()) return;
    if (onCreatePlayer)
        Bttn_ExsistingPlayer();
    else
        ShowNewPlayerScreen();
    HidePolicies();
}

void MVSignin::ShowNicknameScreen(bool showBack) {
    nicknameBttnObj->SetActive(false);
    nicknameBttnObj->transform.SetLocalScale({0, 0, 1});
    nicknameBackground->SetAlpha(0);
    nicknameBttn->SetInteractable(true);
    PopInScreen(*nicknameScreen);
    nicknameBackBttn->SetActive(showBack);
    _nicknameBttnLarge = false;
    OnDisplayNameChange(nicknameField->GetInputField());
}

void MVSignin::Bttn_BackNickname() {
    Bttn_NewPlayer();
    nicknameScreen->SetActive(false);
    TooltipsHandler::HideTooltips();
}

void MVSignin::OnDisplayNameChange(InputField& field) {
    std::string allowed = CheckString(field.GetText());
    if (allowed != field.GetText()) field.SetText(allowed);
    nicknameField->HideError();
    bool isLong = Utf8::Length(allowed) > 3;
    if (isLong != _nicknameBttnLarge) SetNicknameButton(isLong);
}

void MVSignin::SetNicknameButton(bool shown) {
    _nicknameBttnLarge = shown;
    Object& button = *nicknameBttnObj;
    Tweens::Cancel(button);
    Tweens::Cancel(*nicknameBackground);
    MVSoundManager::Play(&MVSoundManager::ss_Pop);
    if (shown) {
        button.SetActive(true);
        Tweens::Scale(button, 1, 0.2f).With(Ease::Spring).Unscaled();
        nicknameBackground->FadeTo(BackgroundAlpha, 0.15f).With(Ease::QuadInOut).Unscaled();
        nicknameBttn->SetHighlight(true);
    } else {
        Tweens::Scale(button, 0, 0.2f).With(Ease::QuadIn).Unscaled().OnComplete([this] {
            nicknameBttnObj->SetActive(false);
        });
        nicknameBackground->FadeTo(0, 0.15f).Delay(0.05f).With(Ease::QuadInOut).Unscaled();
    }
}

void MVSignin::Bttn_SetNickName() {
    std::string name = nicknameField->GetInputField().GetText();
    if (auto problem = CheckFinalString(name)) return nicknameField->OnError(*problem);
    if (!CanAskBackend()) return;
    nicknameBttn->SetInteractable(false);
    SetFullScreenLoading(true);
    Callback<const std::string&> onError = Later(&MVSignin::OnSetDisplayNameError);
    if (MVGameSparksHandler::IsGameSparksAuthenticated())
        return MVManagers::Backend().registration->UpdatePlayerDisplayname(
            name, true, true, Later(&MVSignin::OnSignIn), onError);
    auto create = [name, self = Ref<MVSignin>(this)] {
        if (self) self->CreateAPlayerFromDevice(name);
    };
    MVManagers::Backend().account->CheckPlayerDisplayname(name, create, onError);
}

void MVSignin::CreateAPlayerFromDevice(const std::string& name) {
    SetFullScreenLoading(false);
    if (onCreatePlayer) SetAutomaticLinkNative(false);
    auto onCreated = [link = onCreatePlayer, self = Ref<MVSignin>(this)] {
        if (link) link();
        if (self) self->OnSignIn();
    };
    auto allowRetry = [self = Ref<MVSignin>(this)] {
        if (!self) return;
        self->nicknameBttn->SetInteractable(true);
        self->newPlayerBttn->SetInteractable(true);
    };
    // When only the answer was lost, the account is there, and its name is taken by now.
    auto onError = [=] {
        MVManagers::Backend().signIn->CreateUserFromDevice("", onCreated, allowRetry, true,
                                                           [=](auto) { allowRetry(); });
    };
    MVManagers::Backend().signIn->CreateUserFromDevice(name, onCreated, onError, false);
}

void MVSignin::OnSetDisplayNameError(const std::string& error) {
    const char* key = error == "Profanity"   ? "displayname_profanity"
                      : error == "NotUnique" ? "displayname_not_unique_short"
                                             : nullptr;
    nicknameField->OnError(key ? LocalizationManager::GetLozalizedString(key) : error);
    nicknameBttn->SetInteractable(true);
    SetFullScreenLoading(false);
}

void MVSignin::Bttn_ExsistingPlayer() {
    createPlayerScreen->SetActive(false);
    PopInScreen(*existingPlayerScreen);
    supportBttn->SetActive(true);
}

void MVSignin::Bttn_Support() { support->SetPopUpPanel(true, true, Later(&MVSignin::OnSignIn), true); }

void MVSignin::Bttn_ExternalFacebook() {
    SignInRequests& signIn = *MVManagers::Backend().signIn;
    auto onNobody = [self = Ref<MVSignin>(this)] {
        if (self)
            self->OnNoConnectedPlayer("Facebook", MessageIcons::FACEBOOK, [] {
                MVManagers::Backend().signIn->FacebookConnect(false, true, {}, {});
            });
    };
    signIn.FacebookConnect(true, true, onNobody, Later(&MVSignin::OnSignIn));
}

void MVSignin::Bttn_ExternalNativeSocial() {
    if (SocialManager::IsAuthenticated()) {
        MVSceneloader::instance->SetGenericLoading(true);
        return MVManagers::Backend().signIn->ConnectNativeSocial(
            true, true, false, Later(&MVSignin::OnSignIn), Later(&MVSignin::OnNativeSocialNoConnectedPlayer));
    }
    auto onError = [self = Ref<MVSignin>(this)] {
        if (self)
            self->ShowSigninError(SocialManager::GetNativeExternalAuthenticationName(),
                                  SocialManager::GetNativeIcon());
    };
    SocialManager::instance->TryAuthenticateAuthenticate(true, Later(&MVSignin::Bttn_ExternalNativeSocial),
                                                         onError);
}

void MVSignin::OnNativeSocialNoConnectedPlayer() {
    OnNoConnectedPlayer(
        SocialManager::GetNativeExternalAuthenticationName(), SocialManager::GetNativeIcon(),
        [] { MVManagers::Backend().signIn->ConnectNativeSocial(false, true, false, {}, {}); });
}

static std::string Words(const char* key) {
    return LocalizationManager::GetLozalizedString("exsisting_player", key);
}

void MVSignin::OnNoConnectedPlayer(const std::string& name, MessageIcons icon, std::function<void()> link) {
    auto onNewPlayer = [link = std::move(link), self = Ref<MVSignin>(this)] {
        if (!self) return;
        self->Bttn_NewPlayer();
        self->onCreatePlayer = link;
    };
    MVMessage::ShowMessage(Words("no_connected_player"), FillText(Words("no_connected_player_create"), name))
        .AddButton(LocalizationManager::GetLozalizedString("no"), {}, ButtonStyle::SMALL)
        .AddButton(LocalizationManager::GetLozalizedString("new_player"), onNewPlayer, ButtonStyle::NORMAL)
        .SetMessageIcon(icon)
        .SetForceMessage(true)
        .EnqeueMVMessageInstance();
}

void MVSignin::ShowSigninError(const std::string& name, MessageIcons icon) {
    MVMessage::ShowMessage(Words("could_not_sign_in"), FillText(Words("could_not_sign_into_x"), name))
        .AddButton(LocalizationManager::GetLozalizedString("ok"), {}, ButtonStyle::SMALL)
        .SetMessageIcon(icon)
        .SetForceMessage(true)
        .EnqeueMVMessageInstance();
}

void MVSignin::SetFullScreenLoading(bool set) { fullScreenLoading->SetActive(set); }

void MVSignin::MoveStartUpGraphics() {
    auto move = [](Tween& tween) { tween.Delay(0.1f).With(Ease::QuadInOut).Unscaled(); };
    move(Tweens::Scale(*logo, 0.5f, 0.3f));
    move(Tweens::MoveAnchoredY(*logo, -275, 0.3f));
    move(Tweens::Scale(*loadingBar, 0, 0.3f));
}

void MVSignin::PopInScreen(Object& screen) {
    screen.transform.SetLocalScale({0.95f, 0.95f, 1});
    screen.SetActive(true);
    Tweens::Scale(screen, 1, 0.2f).With(Ease::Spring).Unscaled();
    Tweens::Scale(*logo, 0.525f, 0.05f).With(Ease::QuadOut).Unscaled().OnComplete([this] {
        Tweens::Scale(*logo, 0.5f, 0.15f).With(Ease::QuadIn).Unscaled();
    });
}

void MVSignin::MoveOutBackgroundGraphics() {
    Tweens::MoveAnchoredY(*background, -2000, 0.75f).With(Ease::QuadIn).Unscaled();
}
