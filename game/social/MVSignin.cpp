#include "game/social/MVSignin.h"
#include "engine/core/Device.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/text/Culture.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/backend/MVGameSparksAnalysis.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/AccountRequests.h"
#include "game/backend/account/KillSwitch.h"
#include "game/backend/account/NameRules.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/backend/account/PlayerRegistration.h"
#include "game/backend/account/SavedSignIn.h"
#include "game/backend/account/SettingsLoad.h"
#include "game/backend/account/SignInRequests.h"
#include "game/core/MVDebug.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/settings/GameVersionHelper.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/data/player/GSPlayer.h"
#include "game/social/signin/AutomaticSignIn.h"
#include "game/social/signin/NicknameScreen.h"
#include "game/social/signin/SiginLoadingCar.h"
#include "game/ui/MVMessage.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/buttons/MVButton.h"
#include "game/ui/loading/GenericLoading.h"
#include "game/ui/loading/MVSceneloader.h"
#include "game/ui/popups/MVSupport.h"
#include "game/ui/popups/PoliciesViewer.h"
#include "services/Services.h"
#include "services/backend/BackendSdk.h"

REGISTER_COMPONENT(MVSignin);

static constexpr float SlowDownScale = 0.05f;
static constexpr double TimeOutWait = 8, DriveOffSeconds = 2;

static constexpr const char* FormerAccountKey = "former_account"; // of a message

void MVSignin::SetKillswitchOn() {
    if (instance) instance->Stop(instance->waitForPlayer); // it might just be leaving for the lobby
    MVManagers::shouldReconnect = false;
    if (MVSceneloader::instance->CurrentScene() != SCENES::MVPleaseUpdate)
        MVSceneloader::instance->ForceLoadSceneDisableBack(SCENES::MVPleaseUpdate);
}

void MVSignin::OnCreated() {
    instance = this;
    Services::Backend().onAuthentication.Add(this, [this](auto&) { OnAuthenticated(); });
    if (MVManagers::instance) MVManagers::Backend().onConnectionText.Add(this, [this] { OnConnected(); });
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
    Tweens::Value(this, Clock::TimeScale(), SlowDownScale, 1,
                  [this](float scale) {
                      if (!startingUp) Clock::SetTimeScale(scale);
                  })
        .Delay(0.1f)
        .With(Ease::QuadIn)
        .Unscaled();
    MVDebug::Log("Last signin " + std::string(NameOf(SavedSignIn::LastSignIn())));
}

void MVSignin::OnConnected() {
    if (!MVManagers::instance) return connectionText->SetText("");
    const std::string& key = MVManagers::Backend().connectionText;
    connectionText->SetText(Localized(key.empty() ? "not_connected" : key)); // nor was it before
}

void MVSignin::SetVersionTexts() {
    OnConnected();
    versionText->SetText(GameVersionHelper::GetVersionHelper().GetVersionString());
}

Routine MVSignin::Startup() {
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
    if (!shouldAutoSignInIfUserExists) {
        co_await RealSeconds{0.4}; // the buttons take the place of the loading bar
        ShowNewPlayerScreen();
    }
    automaticSignIn->Begin();
}

void MVSignin::OnAuthenticated() {
    const KillSwitch& killSwitch = *MVManagers::Backend().killSwitch;
    if (MVGameSparksHandler::IsGameSparksAuthenticated() &&
        killSwitch.killswitchOutdated != KillSwitchState::NOTSET && !killSwitch.IsPlayForbidden())
        StartWaitForPlayer();
}

void MVSignin::OnSignIn() {
    if (!MVGameSparksHandler::IsGameSparksAuthenticated()) return;
    fullScreenLoading->SetLoading(false);
    HideScreens();
    StartWaitForPlayer();
}

void MVSignin::SignInWithRecoveredUserPass(const std::string& username, const std::string& password) {
    MVManagers::Backend().signIn->SigninUserPass(username, password, WhileAlive(this, &MVSignin::OnSignIn),
                                                 [] { MVDebug::Log("Could not sign in!?"); });
}

void MVSignin::StartWaitForPlayer() {
    Stop(waitForPlayer);
    waitForPlayer = Start(WaitForPlayer());
}

Routine MVSignin::WaitForPlayer() {
    createPlayerScreen->SetActive(false);
    supportBttn->SetActive(false);
    co_await WaitPatiently([] { return MVManagers::MyPlayer() != nullptr; }, "Time out waiting for player..");
    co_await WaitPatiently(MVManagers::IsPlayerLoaded, "Time out waiting for player set from gamesparks..");
    Ptr<GSPlayer> player = MVManagers::MyPlayer();
    if (player->policies.pp.version == -1 || player->policies.tos.version == -1) co_return ShowPolicies();
    if (!player->HasDisplayName()) co_return ShowNicknameScreen(false);
    std::string askedFor = std::exchange(newPlayerName, "");
    if (!askedFor.empty() && askedFor != player->PlayerDisplayName())
        TellOfFormerAccount(player->PlayerDisplayName());
    co_await Until{[] { return !MVMessage::instance->HasMessagesWithKey(FormerAccountKey); }};

    if (!startingUp) DriveOff();
    co_await Until{[this] { return Clock::RealSeconds() >= driveOffTime + DriveOffSeconds; }};
    fullScreenLoading->SetLoading(true);
    co_await WaitPatiently(SettingsLoad::IsUpToDate, "Time out waiting for settings..");
    fullScreenLoading->SetLoading(false);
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

// A device has one account: who asks for a new one after a sign-out gets that one back, and must know why.
void MVSignin::TellOfFormerAccount(const std::string& name) {
    MVMessage::ShowMessage(Localized("exsisting_player", "welcome_back"),
                           FillText(Localized("exsisting_player", "device_has_account"), name))
        .AddOk()
        .SetMessageKey(FormerAccountKey)
        .SetForceMessage(true)
        .EnqeueMVMessageInstance();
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
    newPlayerBackground->FadeTo(backgroundAlpha, 0.15f).Delay(0.2f).With(Ease::QuadInOut).Unscaled();
}

bool MVSignin::CanAskBackend() const {
    bool hasInternet = Device::Reachability() != Device::Network::None;
    if (hasInternet && Services::Backend().IsAvailable()) return true;
    // The watchdog may not have noticed yet.
    MVMessage::instance->SetIssue(true);
    MVMessage::instance->SetIssueText(Localized(hasInternet ? "issue_not_connected" : "issue_no_internet"));
    MVMessage::instance->ShowIssueBar();
    return false;
}

void MVSignin::Bttn_NewPlayer() {
    if (CanAskBackend()) ShowPolicies();
}

void MVSignin::CreatePlayerFor(std::function<void()> link) {
    Bttn_NewPlayer();
    onCreatePlayer = std::move(link);
}

void MVSignin::ShowPolicies() {
    HideScreens();
    policiesViewer->object->SetActive(true);
    policiesViewer->PopIn();
    policiesViewer->ShowTerms(false, true, true, false);
    policiesViewer->SetBack(!MVGameSparksHandler::IsGameSparksAuthenticated());
}

void MVSignin::Bttn_AcceptTerms() {
    if (!MVGameSparksHandler::IsGameSparksAuthenticated()) {
        // Without a connection the player of an account is not authenticated either.
        if (!MVManagers::MyPlayer() || CanAskBackend()) ShowNicknameScreen(true);
        return;
    }
    policiesViewer->AcceptWithCallBack(WhileAlive(this, &MVSignin::OnSignIn));
}

void MVSignin::Bttn_BackPolicies() {
    if (MVGameSparksHandler::IsGameSparksAuthenticated()) return;
    if (onCreatePlayer)
        Bttn_ExsistingPlayer();
    else
        ShowNewPlayerScreen();
}

void MVSignin::ShowNicknameScreen(bool showBack) {
    if (!nicknameScreen->object->IsActive()) PopInScreen(*nicknameScreen->object);
    nicknameScreen->Open(showBack);
}

void MVSignin::Bttn_BackNickname() { Bttn_NewPlayer(); }

void MVSignin::Bttn_SetNickName() {
    std::string name = nicknameScreen->Name();
    if (auto problem = NameRules::CheckFinalString(name)) return nicknameScreen->ShowError(*problem);
    if (!CanAskBackend()) return;
    nicknameScreen->SetWaiting(true);
    fullScreenLoading->SetLoading(true);
    auto onError = WhileAlive(this, &MVSignin::OnSetDisplayNameError);
    if (MVGameSparksHandler::IsGameSparksAuthenticated())
        return MVManagers::Backend().registration->UpdatePlayerDisplayname(
            name, true, true, WhileAlive(this, &MVSignin::OnSignIn), onError);
    MVManagers::Backend().account->CheckPlayerDisplayname(
        name, WhileAlive(this, [=, this] { CreateAPlayerFromDevice(name); }), onError);
}

void MVSignin::CreateAPlayerFromDevice(const std::string& name) {
    newPlayerName = name;
    if (onCreatePlayer) SavedSignIn::SetAutomaticLinkNative(false);
    auto onCreated = [link = onCreatePlayer, goOn = WhileAlive(this, &MVSignin::OnSignIn)] {
        if (link) link();
        goOn();
    };
    auto onError = WhileAlive(this, &MVSignin::OnCreateNewPlayerError);
    // When only the answer was lost, the account is there, and its name is taken by now.
    auto lookForAccount = [=] {
        MVManagers::Backend().signIn->CreateUserFromDevice("", onCreated, onError, true,
                                                           [=](auto) { onError(); });
    };
    MVManagers::Backend().signIn->CreateUserFromDevice(name, onCreated, lookForAccount, false);
}

void MVSignin::OnCreateNewPlayerError() {
    newPlayerName.clear();
    newPlayerBttn->SetInteractable(true);
    if (nicknameScreen->object->IsActive()) OnSetDisplayNameError("");
}

void MVSignin::OnSetDisplayNameError(const std::string& error) {
    // The backend client has no other words for a lost answer than none, or "error".
    const char* key = error == "Profanity"   ? "displayname_profanity"
                      : error == "NotUnique" ? "displayname_not_unique_short"
                                             : "quickrace_error";
    nicknameScreen->ShowError(Localized(key));
    fullScreenLoading->SetLoading(false);
}

void MVSignin::Bttn_ExsistingPlayer() {
    PopInScreen(*existingPlayerScreen);
    supportBttn->SetActive(true);
}

void MVSignin::Bttn_Support() {
    support->SetPopUpPanel(true, true, WhileAlive(this, &MVSignin::OnSignIn), true);
}

void MVSignin::MoveStartUpGraphics() {
    auto move = [](Tween& tween) { tween.Delay(0.1f).With(Ease::QuadInOut).Unscaled(); };
    move(Tweens::Scale(*logo, 0.5f, 0.3f));
    move(Tweens::MoveAnchoredY(*logo, -275, 0.3f));
    move(Tweens::Scale(*loadingBar, 0, 0.3f));
}

void MVSignin::HideScreens() {
    for (Object* screen : {createPlayerScreen.Get(), existingPlayerScreen.Get(), nicknameScreen->object,
                           policiesViewer->object, supportBttn.Get()})
        screen->SetActive(false);
    TooltipsHandler::HideTooltips();
}

void MVSignin::PopInScreen(Object& screen) {
    HideScreens();
    screen.transform.SetLocalScale({0.95f, 0.95f, 1});
    screen.SetActive(true);
    Tweens::Scale(screen, 1, 0.2f).With(Ease::Spring).Unscaled();
    Tweens::Scale(*logo, 0.525f, 0.05f).With(Ease::QuadOut).Unscaled().OnComplete([this] {
        Tweens::Scale(*logo, 0.5f, 0.15f).With(Ease::QuadIn).Unscaled();
    });
}

void MVSignin::MoveOutBackgroundGraphics() {
    Tweens::MoveAnchoredY(*background, -2000, 0.75f).With(Ease::QuadIn).Unscaled();
    // Else its dark top would pass behind the hills.
    background->Get<CanvasGroup>()->FadeTo(0, 0.5f).Unscaled();
}
