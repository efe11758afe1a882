#pragma once
#include "engine/core/Event.h"
#include "game/backend/BackendTopic.h"
#include "game/backend/Callback.h"

enum class ExternalAuthentication;

// Looks after accounts: their names and logins, the way back to a lost one, signing out and deletion.
class AccountRequests : public BackendTopic {
public:
    using BackendTopic::BackendTopic;

    // Before there is an account. The error is "Profanity", "NotUnique", or empty when nobody has answered.
    void CheckPlayerDisplayname(const std::string& newDisplayName, Callback<> onAccept,
                                Callback<const std::string&> onError);
    // Tells name and password of the account that the code belongs to, or the key of a text that says why
    // not.
    void CheckRecoveryKey(const std::string& recoveryKey,
                          Callback<const std::string&, const std::string&> onSucces,
                          Callback<const std::string&> onError);

    // The last login goes only once the account has a password, so that it can still be reached.
    void SocialDisconnectWithPassword(ExternalAuthentication system, Callback<> onComplete, OnFailed onError);
    void DisconnectNativeSocial(Callback<> onComplete, OnFailed onError);
    void SetRandomPassword(Callback<> onComplete, OnFailed onError);

    void DeletePlayer(Callback<> callBack, OnFailed onError);
    void SignOut();
    // What the game has loaded of a player, for the next one to start without it.
    void ForgetPlayerData();

    Event<> onForgotten, onSignedOut, onDeleted;

private:
    void SocialDisconnect(ExternalAuthentication system, Callback<> onComplete, OnFailed onError);
    void OnPlayerDeleted();
};
