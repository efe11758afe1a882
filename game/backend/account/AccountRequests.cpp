#include "game/backend/account/AccountRequests.h"
#include "engine/files/Guid.h"
#include "game/backend/BackendCall.h"
#include "game/backend/BackendEvents.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/PreLoginAction.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/backend/account/SavedSignIn.h"
#include "game/backend/actions/OnboardingRequests.h"
#include "game/backend/actions/ProgressionRequests.h"
#include "game/backend/actions/RaceRequests.h"
#include "game/backend/actions/ShopRequests.h"
#include "game/core/MVManagers.h"
#include "game/core/settings/Configuration.h"
#include "game/core/storage/LostAnswer.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/player/GSPlayer.h"
#include "game/data/races/MVOnboarding.h"
#include "game/outside/FacebookHandler.h"
#include "services/Services.h"
#include "services/platform/SocialLogin.h"

void AccountRequests::CheckPlayerDisplayname(const std::string& newDisplayName, Callback<> onAccept,
                                             Callback<const std::string&> onError) {
    backend.Send({.request = PreLoginAction("check_name", {{"displayName", newDisplayName}}),
                  .operation = "CheckPlayerDisplayname",
                  .onError =
                      [=](auto& answer) {
                          const Json& verdict = answer.Errors();
                          if (verdict.Has("Profanity"))
                              onError("Profanity");
                          else if (verdict.Has("NotUnique"))
                              onError("NotUnique");
                          else if (verdict.Has("NameAccepted"))
                              onAccept();
                          else
                              onError("");
                      },
                  .errorLog = MVLogType::NONE,
                  .kind = BackendCall::Question});
}

void AccountRequests::CheckRecoveryKey(const std::string& recoveryKey,
                                       Callback<const std::string&, const std::string&> onSucces,
                                       Callback<const std::string&> onError) {
    auto onAnswer = [=](const BackendAnswer& answer) {
        const Json& verdict = answer.Errors();
        if (const Json& account = verdict["UserPass"]; account.IsObject())
            onSucces(account["username"].Text().value_or(""), account["password"].Text().value_or(""));
        else
            onError(verdict.Has("NoPlayerFound") ? "recovery_code_notfound"
                    : verdict.Has("KeyExpired")  ? "recovery_code_expired"
                    : answer.IsLost()            ? LostAnswer::Explain().reason
                                                 : "quickrace_error");
    };
    backend.Send({.request = PreLoginAction("player_recovery", {{"recoveryKey", recoveryKey}}),
                  .operation = "CheckRecoveryKey",
                  .onSuccess = onAnswer,
                  .onError = onAnswer,
                  .errorLog = MVLogType::NONE,
                  .kind = BackendCall::Wish});
}

void AccountRequests::SocialDisconnectWithPassword(ExternalAuthentication system, Callback<> onComplete,
                                                   OnFailed onError) {
    auto disconnect = [=, this] { SocialDisconnect(system, onComplete, onError); };
    if (backend.myPlayer->authentications.size() <= 1 && backend.myPlayer->private_password.empty())
        SetRandomPassword(disconnect, onError);
    else
        disconnect();
}

void AccountRequests::DisconnectNativeSocial(Callback<> onComplete, OnFailed onError) {
    SocialDisconnectWithPassword(ExternalAuthentication::GY, onComplete, onError);
}

void AccountRequests::SocialDisconnect(ExternalAuthentication system, Callback<> onComplete,
                                       OnFailed onError) {
    std::string name(NameOf(system));
    if (!backend.myPlayer->GetExternalAuthentication(system)) {
        MVDebug::Log("Is not logged into " + name, MVLogType::SOCIAL, true);
        onError(BackendAnswer(Json()));
        return;
    }
    BackendRequest request("SocialDisconnectRequest");
    request.data = {{"systemId", name}};
    backend.Send({.request = std::move(request),
                  .operation = "SocialDisconnect",
                  .onSuccess =
                      [=, this](auto&) {
                          MVDebug::Log(name + " disconnected", MVLogType::GS);
                          backend.playerLoad->UpdatePlayerDetails();
                          onComplete();
                      },
                  .onError = onError,
                  .kind = BackendCall::Wish});
}

void AccountRequests::SetRandomPassword(Callback<> onComplete, OnFailed onError) {
    MVDebug::Log("Creating a password.", MVLogType::SOCIAL, true);
    std::string password = "KSTW-" + Guid::Random().ToText(), &userName = backend.myPlayer->userName;
    BackendRequest request("ChangeUserDetailsRequest");
    request.data["newPassword"] = password;
    request.scriptData["private_password"] = password;
    if (backend.settings->general_settings.convert_device_to_userpass && !userName.empty())
        request.data["userName"] = userName;
    backend.Send({.request = std::move(request),
                  .operation = "SetRandomPassword",
                  .onSuccess = [=](auto&) { onComplete(); },
                  .onError =
                      [=](auto& answer) {
                          MVDebug::Log(answer.Text(), MVLogType::ERROR, true);
                          onError(answer);
                      },
                  .errorLog = MVLogType::NONE,
                  .kind = BackendCall::Wish});
}

void AccountRequests::DeletePlayer(Callback<> callBack, OnFailed onError) {
    auto onDeleted = [=, this](const BackendAnswer&) {
        callBack();
        OnPlayerDeleted();
    };
    // When only the answer was lost, the session has gone with the account.
    auto onFailed = [=](const BackendAnswer& answer) {
        if (Services::Backend().UserId().empty())
            onDeleted(answer);
        else
            onError(answer);
    };
    BackendRequest request = BackendEvents::delete_player(Configuration::Get().deleteAccountConfirmation);
    request.responseLimit = 8000; // there is no second try for an account that has gone
    backend.Send({.request = std::move(request),
                  .operation = "DeletePlayer",
                  .onSuccess = onDeleted,
                  .onError = onFailed});
}

void AccountRequests::OnPlayerDeleted() {
    if (!backend.myPlayer || backend.myPlayer->userName == SavedSignIn::SavedUsername()) {
        SavedSignIn::SetSavedUsername("");
        SavedSignIn::SetSavedPassword("");
    }
    SignOut();
    MVManagers::instance->ResetHaveBeenConnected();
    MVOnboarding::ResetOnboardingTooltips();
    MVOnboarding::ResetOnboardingPlayerPrefs();
    SavedSignIn::SetAutomaticLinkNative(true);
    SavedSignIn::SetLastSignin(SavedSignIn::SignInMethod::None);
    onDeleted.Raise();
}

void AccountRequests::SignOut() {
    Services::Backend().Reset();
    if (Services::SocialLogin().IsLoggedIn()) Services::SocialLogin().LogOut();
    FacebookHandler::OnFacebookLogOut();
    backend.connectionText = Services::Backend().IsAvailable() ? "connected" : "not_connected";
    backend.myPlayer = nullptr;
    ForgetPlayerData();
    MVOnboarding::ResetOnboarding();
    onSignedOut.Raise();
}

void AccountRequests::ForgetPlayerData() {
    backend.myPlayerStats = nullptr;
    backend.savedPlayerProgressionLevel = nullptr;
    backend.playerLoad->FallBehind();
    backend.onboarding->ForgetLatestStep();
    backend.races->ForgetRaces();
    backend.shop->ForgetOffers();
    backend.progression->highestLoadedLevelSent = -1;
    MVOnboarding::SetPlayerOnboardingTime(0);
    onForgotten.Raise();
}
