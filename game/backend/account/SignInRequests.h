#pragma once
#include "engine/core/Event.h"
#include "engine/core/Ptr.h"
#include "game/backend/BackendTopic.h"
#include "game/backend/Callback.h"
#include <optional>
#include <string>

class BackendAnswer;
enum class ExternalAuthentication;
struct GSPlayer;

// Signs players in, by the device, by name and password, or by the login of an outside service. The same
// requests link such a login to the account that is signed in.
class SignInRequests : public BackendTopic {
public:
    using BackendTopic::BackendTopic;

    // Whom a login belongs to already. The player is to choose which account to keep.
    struct OtherAccount {
        Ptr<GSPlayer> player;
        ExternalAuthentication system;
        std::string name; // there
        Callback<> onSwitch;
    };
    Event<const OtherAccount&> onOtherAccount;
    Event<bool> onLinking; // an outside service is being asked; false once it has answered

    // With errorOnNewPlayer nobody new is made; onNewPlayerReturn is told instead whether there is a player.
    void CreateUserFromDevice(const std::string& displayName, Callback<> onSigninNewPlayer,
                              Callback<> onError, bool errorOnNewPlayer,
                              Callback<std::optional<bool>> onNewPlayerReturn = {});
    void SigninUserPass(const std::string& username, const std::string& password, Callback<> onSignin,
                        OnFailed onError);

    // A login that belongs to another account signs that one in when switchPlayers is set; otherwise the
    // player is asked which of the two to keep.
    void FacebookConnect(bool switchPlayers, bool doNotCreatNewPlayer, Callback<> onDoNotCreateNewPlayer,
                         Callback<> onSignIn, OnFailed onError);
    void FacebookConnect_bttn(Callback<> onSignIn, OnFailed onError) {
        FacebookConnect(false, true, {}, onSignIn, onError);
    }
    // The platform's own login. It asks which account to keep only with showSwitchPlayerPopup.
    void ConnectNativeSocial(bool switchPlayers, bool doNotCreatNewPlayer, bool showSwitchPlayerPopup,
                             Callback<> onSignin, OnFailed onError) {
        ConnectGooglePlay(switchPlayers, doNotCreatNewPlayer, showSwitchPlayerPopup, onSignin, onError);
    }
    void ConnectGooglePlay(bool switchPlayers, bool doNotCreatNewPlayer, bool showSwitchPlayerPopup,
                           Callback<> onSignin, OnFailed onError);
    // Neither is there on this platform: nothing is called.
    void ConnectGameCenter() const;
    void ConnectApple(bool switchPlayers, bool doNotCreatNewPlayer, bool showSwitchPlayerPopup,
                      Callback<> onSignin, Callback<> onGameSparksError, Callback<> onAppleError);

private:
    void WithFacebook(int tries, Callback<> next, OnFailed onError);
    void EndFacebookLogin();
    void LogInToFacebook(Callback<> next, OnFailed onError);
    void ConnectFaceBookToGameSparks(bool switchPlayers, bool doNotCreatNewPlayer,
                                     Callback<> onDoNotCreateNewPlayer, Callback<> onSignIn,
                                     OnFailed onError);
    void OnFacebookConnected(const Callback<>& onSignIn);
    void SendGooglePlayConnect(const std::string& name, const std::string& code, bool switchPlayers,
                               bool doNotCreatNewPlayer, bool showSwitchPlayerPopup, Callback<> onSignin,
                               OnFailed onError);
    // True when the login belongs to another account, and the player now chooses.
    bool OnMultipleAccounts(const BackendAnswer& answer, ExternalAuthentication system, const char* nameKey,
                            Callback<> OnSwitch);
};
