#include "game/backend/account/SignInRequests.h"
#include "engine/core/text/Culture.h"
#include "engine/files/Records.h"
#include "game/backend/BackendCall.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/backend/account/SavedSignIn.h"
#include "game/backend/actions/CarRequests.h"
#include "game/backend/actions/SocialRequests.h"
#include "game/core/settings/Configuration.h"
#include "game/data/player/GSPlayer.h"
#include "game/outside/FacebookHandler.h"
#include "services/Services.h"
#include "services/platform/GamesService.h"
#include "services/platform/SocialLogin.h"

void SignInRequests::CreateUserFromDevice(const std::string& displayName, Callback<> onSigninNewPlayer,
                                          Callback<> onError, bool errorOnNewPlayer,
                                          Callback<std::optional<bool>> onNewPlayerReturn) {
    BackendRequest request("DeviceAuthenticationRequest");
    if (!displayName.empty()) request.data["displayName"] = displayName;
    if (errorOnNewPlayer) request.scriptData["action"] = "errorOnNewPlayer";
    auto onSuccess = [=](const BackendAnswer&) {
        onSigninNewPlayer();
        SavedSignIn::SetLastSignin(SavedSignIn::SignInMethod::Device);
    };
    auto onRefused = [=](const BackendAnswer& answer) {
        if (answer.Errors().Has("PlayerExists")) { // an answer, no fault
            onNewPlayerReturn(answer.Errors()["PlayerExists"].Bool());
            return;
        }
        onError();
        MVDebug::Log("DeviceAuthenticationRequest " + MaskedText(answer.Errors()), MVLogType::GS, true);
    };
    backend.Send({.request = std::move(request),
                  .operation = "CreateUserFromDevice",
                  .onSuccess = onSuccess,
                  .onError = onRefused,
                  .errorLog = MVLogType::NONE,
                  .kind = BackendCall::Question});
}

void SignInRequests::SigninUserPass(const std::string& username, const std::string& password,
                                    Callback<> onSignin, OnFailed onError) {
    BackendRequest request("AuthenticationRequest");
    request.data = {{"userName", Culture::Invariant().ToLower(username)}, {"password", password}};
    request.scriptData = {{"username", username}};
    backend.Send(
        {.request = std::move(request),
         .operation = "SigninUserPass",
         .onSuccess = [=](auto&) { onSignin(); },
         .onError = onError,
         .kind = onSignin ? BackendCall::Wish : BackendCall::Question}); // the game will try again by itself
}

// The outside service has failed already.
static const BackendAnswer NotAsked{Json()};

void SignInRequests::EndFacebookLogin() {
    onLinking.Raise(false);
    MVDebug::Log("Facebook Login Failed", MVLogType::GS, true);
}

void SignInRequests::FacebookConnect(bool switchPlayers, bool doNotCreatNewPlayer,
                                     Callback<> onDoNotCreateNewPlayer, Callback<> onSignIn,
                                     OnFailed onError) {
    MVDebug::Log("Conneting Facebook with GameSparks", MVLogType::GS);
    onLinking.Raise(true);
    auto connect = [=, this] {
        ConnectFaceBookToGameSparks(switchPlayers, doNotCreatNewPlayer, onDoNotCreateNewPlayer, onSignIn,
                                    onError);
    };
    WithFacebook(2, [=, this] { LogInToFacebook(connect, onError); }, onError);
}

void SignInRequests::WithFacebook(int tries, Callback<> next, OnFailed onError) {
    SocialLogin& login = Services::SocialLogin();
    if (login.IsInitialised()) {
        next();
    } else if (tries == 0) {
        EndFacebookLogin();
        onError(NotAsked);
    } else {
        MVDebug::Log("Initializing Facebook...", MVLogType::GS);
        login.Initialise([=, this] { WithFacebook(tries - 1, next, onError); });
    }
}

void SignInRequests::LogInToFacebook(Callback<> next, OnFailed onError) {
    SocialLogin& login = Services::SocialLogin();
    if (login.IsLoggedIn()) {
        next();
        return;
    }
    login.LogIn(FacebookHandler::GetFacebookPermissions(), [=, this](const std::string& error, auto&) {
        bool isLoggedIn = Services::SocialLogin().IsLoggedIn();
        MVDebug::Log(!error.empty() ? error
                     : isLoggedIn   ? "ok"
                                    : "cancelled",
                     MVLogType::SOCIAL, !error.empty());
        if (isLoggedIn) return void(next());
        EndFacebookLogin();
        if (!error.empty()) onError(NotAsked); // who cancels need not be told
    });
}

void SignInRequests::ConnectFaceBookToGameSparks(bool switchPlayers, bool doNotCreatNewPlayer,
                                                 Callback<> onDoNotCreateNewPlayer, Callback<> onSignIn,
                                                 OnFailed onError) {
    BackendRequest request("FacebookConnectRequest");
    auto token = Services::SocialLogin().CachedToken();
    request.data = {{"accessToken", token ? token->text : ""},
                    {"doNotCreateNewPlayer", doNotCreatNewPlayer},
                    {"errorOnSwitch", !switchPlayers},
                    {"doNotLinkToCurrentPlayer", false},
                    {"switchIfPossible", switchPlayers}};
    auto onRefusal = [=, this](const BackendAnswer& answer) {
        onLinking.Raise(false);
        bool isChoosing = OnMultipleAccounts(answer, ExternalAuthentication::FB, "FacebookName", [=, this] {
            FacebookConnect(true, true, onDoNotCreateNewPlayer, onSignIn, onError);
        });
        if (answer.Errors().Has("doNotCreateNewPlayer"))
            onDoNotCreateNewPlayer();
        else if (!isChoosing)
            onError(answer);
        backend.social->GetPlayerFriendsList();
    };
    auto onSuccess = [=, this](auto&) {
        onLinking.Raise(false);
        OnFacebookConnected(onSignIn);
        backend.social->GetPlayerFriendsList();
    };
    backend.Send({.request = std::move(request),
                  .operation = "FacebookConnect",
                  .onSuccess = onSuccess,
                  .onError = onRefusal,
                  .kind = BackendCall::Question});
}

void SignInRequests::OnFacebookConnected(const Callback<>& onSignIn) {
    SavedSignIn::SetLastSignin(SavedSignIn::SignInMethod::Facebook);
    MVDebug::Log("Facebook login succes!", MVLogType::GS);
    backend.cars->GetCarList();
    if (auto token = Services::SocialLogin().CachedToken(); token && backend.myPlayer)
        backend.myPlayer->facebook = token->userId;
    FacebookHandler::GetMyFacebookProfileUrl(FacebookHandler::ImageType::large);
    if (backend.myPlayer) backend.playerLoad->onRecord.Raise();
    onSignIn();
}

void SignInRequests::ConnectGooglePlay(bool switchPlayers, bool doNotCreatNewPlayer,
                                       bool showSwitchPlayerPopup, Callback<> onSignin, OnFailed onError) {
    GamesService& games = Services::Games();
    if (!games.IsSignedIn()) {
        MVDebug::Log("Social Player not authenticated. Abort ConnectGooglePlay", MVLogType::GS, true);
        onError(NotAsked);
        return;
    }
    if (showSwitchPlayerPopup) onLinking.Raise(true);
    games.GetServerCode([=, this, name = games.UserName()](const std::string& code) {
        MVDebug::Log("Google Play Connect name: " + name);
        if (!code.empty())
            return SendGooglePlayConnect(name, code, switchPlayers, doNotCreatNewPlayer,
                                         showSwitchPlayerPopup, onSignin, onError);
        MVDebug::Log("AothCode is null. Abort ConnectGooglePlay", MVLogType::GS, true);
        onError(NotAsked);
        onLinking.Raise(false);
    });
}

void SignInRequests::SendGooglePlayConnect(const std::string& name, const std::string& code,
                                           bool switchPlayers, bool doNotCreatNewPlayer,
                                           bool showSwitchPlayerPopup, Callback<> onSignin,
                                           OnFailed onError) {
    BackendRequest request("GooglePlayConnectRequest");
    request.data = {{"code", code},
                    {"redirectUri", Configuration::Get().gamesServiceRedirect},
                    {"syncDisplayName", false},
                    {"displayName", name},
                    {"errorOnSwitch", !switchPlayers},
                    {"doNotCreateNewPlayer", doNotCreatNewPlayer}};
    auto onAnswer = [this](const BackendAnswer& answer) {
        onLinking.Raise(false);
        MVDebug::Log(answer.Text(), MVLogType::GS);
    };
    auto onSuccess = [=](const BackendAnswer& answer) {
        onAnswer(answer);
        SavedSignIn::SetLastSignin(SavedSignIn::SignInMethod::Native);
        onSignin();
    };
    auto onRefused = [=, this](const BackendAnswer& answer) {
        onAnswer(answer);
        auto onSwitch = [=, this] { ConnectGooglePlay(true, true, false, onSignin, onError); };
        if (showSwitchPlayerPopup &&
            OnMultipleAccounts(answer, ExternalAuthentication::GY, "GoogleName", onSwitch))
            return;
        onError(answer);
        MVDebug::Log("GooglePlayConnectRequest " + MaskedText(answer.Errors()), MVLogType::GS, true);
    };
    backend.Send({.request = std::move(request),
                  .operation = "ConnectGooglePlay",
                  .onSend =
                      [=, this](auto&) {
                          if (showSwitchPlayerPopup) onLinking.Raise(true);
                      },
                  .onThrottled = [this] { onLinking.Raise(false); },
                  .onSuccess = onSuccess,
                  .onError = onRefused,
                  .errorLog = MVLogType::NONE,
                  .kind = BackendCall::Question});
}

void SignInRequests::ConnectGameCenter() const {
    MVDebug::Log("Could not GameCenterConnect on this device.", MVLogType::GS, true);
}

void SignInRequests::ConnectApple(bool, bool, bool, Callback<>, Callback<>, Callback<>) {
    onLinking.Raise(false); // no answer will do it
    MVDebug::Log("Could not SignInWithAppleConnect on this device.", MVLogType::GS, true);
}

static Ptr<GSPlayer> ReadOtherPlayer(const BackendAnswer& answer) {
    auto player = Records::FromJson<GSPlayer>(answer.ScriptData()["ExsistingPlayer"]);
    const Json& summary = answer["switchSummary"];
    if (!player || summary.IsNull()) return nullptr;
    player->player_id = summary["userId"].Text().value_or("");
    player->displayName = summary["displayName"].Text().value_or("");
    player->facebook = summary["externalIds"]["FB"].Text().value_or("");
    player->setFromGamesparks = true;
    return player;
}

bool SignInRequests::OnMultipleAccounts(const BackendAnswer& answer, ExternalAuthentication system,
                                        const char* nameKey, Callback<> OnSwitch) {
    Ptr<GSPlayer> other = ReadOtherPlayer(answer);
    if (!other) return false;
    onOtherAccount.Raise({.player = other,
                          .system = system,
                          .name = answer.ScriptData()[nameKey].Text().value_or(""),
                          .onSwitch = std::move(OnSwitch)});
    return true;
}
