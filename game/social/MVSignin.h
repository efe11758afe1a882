#pragma once
#include "engine/scene/Component.h"
#include "game/backend/Callback.h"
#include "game/ui/MVMessageInstance.h"
#include <optional>

class CustomLoadScreen;
class Image;
class InputField;
class MVButton;
class MVInputfield;
class MVSupport;
class PoliciesViewer;
class SiginLoadingCar;
class Text;
class TextureImage;

// The sign-up scene: signs in who is known, and leads newcomers to an account. Also what the device remembers
// of the last sign-in, and the rules for names. The scene runs in slow motion, so its waits and movements are
// all untouched by the time scale.
class MVSignin : public Component {
public:
    enum class SignInMethod { None, Device, Native, Facebook, Apple };

    static constexpr int lettersMin = 4, lettersMax = 40;

    static inline Ref<MVSignin> instance;
    // A player who has signed out chooses by hand.
    static inline bool shouldAutoSignInIfUserExists = true;

    // Play is over: leaves for the screen that says why, and asks for no connection any more.
    static void SetKillswitchOn();
    // The backend's connection text has changed.
    void OnConnected();
    void SetVersionTexts();
    void ShowNewPlayerScreen();
    // Goes on with whoever is signed in by now.
    void OnSignIn();

    void Bttn_NewPlayer();
    void Bttn_ExsistingPlayer();
    void Bttn_Support();
    void Bttn_AcceptTerms();
    void Bttn_BackPolicies();
    void Bttn_BackNickname();
    void Bttn_SetNickName();
    void Bttn_ExternalFacebook();
    void Bttn_ExternalNativeSocial();

    static SignInMethod LastSignIn();
    static void SetLastSignin(SignInMethod method);

    // Of the saved account; empty when there is none. They never reach a log.
    static std::string SavedUsername();
    static std::string SavedPassword();
    static void SetSavedUsername(const std::string& name);
    static void SetSavedPassword(const std::string& password);

    // Whether the platform's login may be linked to the account without asking.
    static bool AutomaticLinkNative();
    static void SetAutomaticLinkNative(bool isAllowed);

    // Drops every character that names may not hold.
    static std::string CheckString(const std::string& text);
    // What is wrong with a name, in the player's language.
    static std::optional<std::string> CheckFinalString(const std::string& text);

    Ref<SiginLoadingCar> loadingCar; // comes by itself
    Ref<Object> signInCanvas;
    Ref<TextureImage> signInRawImage; // shows the car

    void OnCreated() override;
    void OnStarted() override;
    void OnDestroyed() override;

private:
    Routine Startup();
    static bool HasSavedAccount();
    static bool ShouldTryNative();
    void TrySavedAccount();
    void TryNative();
    void TryDevice();
    void OnDeviceAnswer(std::optional<bool> playerExists);
    void OnAuthenticated();

    void StartWaitForPlayer();
    Routine WaitForPlayer();
    Until WaitPatiently(std::function<bool()> isDone, const char* complaint);
    void HandleTimeout();
    void DriveOff();

    bool CanAskBackend() const;
    void ShowPolicies();
    void HidePolicies();
    void ShowNicknameScreen(bool showBack);
    void OnDisplayNameChange(InputField& field);
    void SetNicknameButton(bool shown);
    void CreateAPlayerFromDevice(const std::string& name);
    void OnSetDisplayNameError(const std::string& error);
    void OnNoConnectedPlayer(const std::string& name, MessageIcons icon, std::function<void()> link);
    void OnNativeSocialNoConnectedPlayer();
    void ShowSigninError(const std::string& name, MessageIcons icon);

    void MoveStartUpGraphics();
    void MoveOutBackgroundGraphics();
    void PopInScreen(Object& screen);
    void SetFullScreenLoading(bool set);

    // For answers that may arrive when the scene has gone.
    template <class... Args> Callback<Args...> Later(void (MVSignin::*step)(Args...)) {
        return [self = Ref<MVSignin>(this), step](Args... args) {
            if (self) (self.Get()->*step)(args...);
        };
    }

    bool _tryingToSignIn = false, startingUp = false, _nicknameBttnLarge = false;
    std::function<void()> onCreatePlayer; // links the login that had no account to the new one
    RoutineHandle waitForPlayer;
    double driveOffTime = 0;

    Ref<PoliciesViewer> policiesViewer;
    Ref<MVSupport> support;
    Ref<Object> supportBttn;
    Ref<Object> fullScreenLoading, createPlayerScreen, newPlayerBttnObj, existingPlayerScreen, nicknameScreen,
        nicknameBttnObj, nicknameBackBttn, androidBttns, logo, loadingBar, background;
    Ref<MVButton> newPlayerBttn, nicknameBttn;
    Ref<Image> newPlayerBackground, nicknameBackground;
    Ref<MVInputfield> nicknameField;
    Ref<Text> versionText, connectionText;
    Ref<CustomLoadScreen> lobbyLoadScreen;

    SCENE_FIELDS(support, supportBttn, signInCanvas, signInRawImage, policiesViewer, fullScreenLoading,
                 createPlayerScreen, newPlayerBttnObj, existingPlayerScreen, nicknameScreen, nicknameBttnObj,
                 nicknameBackBttn, androidBttns, logo, loadingBar, background, newPlayerBttn, nicknameBttn,
                 newPlayerBackground, nicknameBackground, nicknameField, versionText, connectionText,
                 lobbyLoadScreen)
    SCENE_OPERATIONS(Bttn_Support, ShowNewPlayerScreen, Bttn_NewPlayer, Bttn_ExsistingPlayer,
                     Bttn_AcceptTerms, Bttn_BackPolicies, Bttn_BackNickname, Bttn_SetNickName,
                     Bttn_ExternalFacebook, Bttn_ExternalNativeSocial)
};
ENUM_NAMES(MVSignin::SignInMethod, None, Device, Native, Facebook, Apple)
