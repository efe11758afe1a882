#pragma once
#include "engine/scene/Component.h"
#include "game/core/Broadcasts.h"

class AutomaticSignIn;
class CustomLoadScreen;
class GenericLoading;
class Image;
class MVButton;
class MVSupport;
class NicknameScreen;
class PoliciesViewer;
class SiginLoadingCar;
class Text;
class TextureImage;

// The sign-up scene: signs in who is known, and leads newcomers to an account. The scene runs in slow motion,
// so its waits and movements are all untouched by the time scale.
class MVSignin : public Component, public ILocalizationChanged {
public:
    static constexpr float backgroundAlpha = 0.4f; // of the shade behind the main button

    static inline Ref<MVSignin> instance;
    // A player who has signed out chooses by hand.
    static inline bool shouldAutoSignInIfUserExists = true;

    // Play is over: leaves for the screen that says why, and asks for no connection any more.
    static void SetKillswitchOn();
    // The backend's connection text has changed.
    void OnConnected();
    void OnLocalizationChanged() override { OnConnected(); }
    void SetVersionTexts();
    void ShowNewPlayerScreen();
    // Goes on with whoever is signed in by now.
    void OnSignIn();
    // Otherwise the player is told why not.
    bool CanAskBackend() const;
    // With a login that had none.
    void CreatePlayerFor(std::function<void()> link);
    void SignInWithRecoveredUserPass(const std::string& username, const std::string& password);

    void Bttn_NewPlayer();
    void Bttn_ExsistingPlayer();
    void Bttn_Support();
    void Bttn_AcceptTerms();
    void Bttn_BackPolicies();
    void Bttn_BackNickname();
    void Bttn_SetNickName();

    Ref<SiginLoadingCar> loadingCar; // comes by itself
    Ref<Object> signInCanvas;
    Ref<TextureImage> signInRawImage; // shows the car

    void OnCreated() override;
    void OnStarted() override;
    void OnDestroyed() override;

private:
    Routine Startup();
    void OnAuthenticated();

    void StartWaitForPlayer();
    Routine WaitForPlayer();
    Until WaitPatiently(std::function<bool()> isDone, const char* complaint);
    void HandleTimeout();
    void TellOfFormerAccount(const std::string& name);
    void DriveOff();

    void ShowPolicies();
    void ShowNicknameScreen(bool showBack);
    void CreateAPlayerFromDevice(const std::string& name);
    void OnCreateNewPlayerError();
    void OnSetDisplayNameError(const std::string& error);

    void MoveStartUpGraphics();
    void MoveOutBackgroundGraphics();
    void HideScreens();
    // In place of the one that is shown.
    void PopInScreen(Object& screen);

    bool startingUp = false;
    std::function<void()> onCreatePlayer; // links the login that had no account to the new one
    std::string newPlayerName;            // under which an account was asked for
    RoutineHandle waitForPlayer;
    double driveOffTime = 0;

    Ref<AutomaticSignIn> automaticSignIn;
    Ref<PoliciesViewer> policiesViewer;
    Ref<NicknameScreen> nicknameScreen;
    Ref<MVSupport> support;
    Ref<Object> supportBttn, createPlayerScreen, newPlayerBttnObj, existingPlayerScreen, logo, loadingBar,
        background;
    Ref<GenericLoading> fullScreenLoading;
    Ref<Object> androidBttns, iOSBttns;
    Ref<MVButton> newPlayerBttn;
    Ref<Image> newPlayerBackground;
    Ref<Text> versionText, connectionText;
    Ref<CustomLoadScreen> lobbyLoadScreen;

    SCENE_FIELDS(automaticSignIn, support, supportBttn, signInCanvas, signInRawImage, policiesViewer,
                 fullScreenLoading, createPlayerScreen, newPlayerBttnObj, existingPlayerScreen,
                 nicknameScreen, androidBttns, iOSBttns, logo, loadingBar, background, newPlayerBttn,
                 newPlayerBackground, versionText, connectionText, lobbyLoadScreen)
    SCENE_OPERATIONS(Bttn_Support, ShowNewPlayerScreen, Bttn_NewPlayer, Bttn_ExsistingPlayer,
                     Bttn_AcceptTerms, Bttn_BackPolicies, Bttn_BackNickname, Bttn_SetNickName)
};
