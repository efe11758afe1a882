#include "game/social/signin/ExternalSignIn.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/text/Culture.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/SignInRequests.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/player/GSPlayer.h"
#include "game/outside/SocialManager.h"
#include "game/social/MVSignin.h"
#include "game/ui/MVMessage.h"
#include "game/ui/loading/MVSceneloader.h"
#include "game/ui/message/LinkQuestions.h"
#include "services/backend/BackendSdk.h"

REGISTER_COMPONENT(ExternalSignIn);

void ExternalSignIn::Bttn_ExternalFacebook() {
    if (!screen->CanAskBackend()) return;
    MVManagers::Backend().signIn->FacebookConnect(
        true, true, WhileAlive(this, &ExternalSignIn::OnFacebookNoConnectedPlayer),
        WhileAlive(screen.Get(), &MVSignin::OnSignIn),
        WhileAlive(this, [](auto&) { ShowSigninError(ExternalAuthentication::FB); }));
}

void ExternalSignIn::Bttn_ExternalNativeSocial() {
    if (!screen->CanAskBackend()) return;
    if (!SocialManager::IsAuthenticated())
        return SocialManager::instance->TryAuthenticateAuthenticate(
            true, WhileAlive(this, &ExternalSignIn::Bttn_ExternalNativeSocial),
            WhileAlive(this, [] { ShowSigninError(ExternalAuthentication::GY); }));
    MVSceneloader::instance->SetGenericLoading(true);
    auto onError = WhileAlive(this, [this](const BackendAnswer& answer) {
        if (answer.Errors().Has("doNotCreateNewPlayer"))
            OnNativeSocialNoConnectedPlayer();
        else // a lost answer tells nothing of the account
            ShowSigninError(ExternalAuthentication::GY);
    });
    MVManagers::Backend().signIn->ConnectNativeSocial(true, true, false,
                                                      WhileAlive(screen.Get(), &MVSignin::OnSignIn), onError);
}

void ExternalSignIn::Bttn_ExternalApple() {
    MVSceneloader::instance->SetGenericLoading(true);
    MVManagers::Backend().signIn->ConnectApple(
        true, true, false, WhileAlive(screen.Get(), &MVSignin::OnSignIn),
        WhileAlive(this, &ExternalSignIn::OnAppleNoConnectedPlayer),
        WhileAlive(this, [] { ShowSigninError(ExternalAuthentication::AP); }));
}

void ExternalSignIn::OnFacebookNoConnectedPlayer() {
    OnNoConnectedPlayer(ExternalAuthentication::FB, [] {
        MVManagers::Backend().signIn->FacebookConnect(false, true, {}, {},
                                                      [] { ShowSigninError(ExternalAuthentication::FB); });
    });
}

void ExternalSignIn::OnNativeSocialNoConnectedPlayer() {
    OnNoConnectedPlayer(ExternalAuthentication::GY, [] {
        MVManagers::Backend().signIn->ConnectNativeSocial(
            false, true, false, {}, [] { ShowSigninError(ExternalAuthentication::GY); });
    });
}

void ExternalSignIn::OnAppleNoConnectedPlayer() {
    OnNoConnectedPlayer(ExternalAuthentication::AP,
                        [] { MVManagers::Backend().signIn->ConnectApple(false, true, false, {}, {}, {}); });
}

void ExternalSignIn::OnNoConnectedPlayer(ExternalAuthentication system, const std::function<void()>& link) {
    auto onNewPlayer = WhileAlive(this, [=, this] { screen->CreatePlayerFor(link); });
    std::string name = SocialManager::GetExternalAuthenticationName(system, false);
    MVMessage::ShowMessage(Localized("exsisting_player", "no_connected_player"),
                           FillText(Localized("exsisting_player", "no_connected_player_create"), name))
        .AddButton(Localized("no"), {}, ButtonStyle::SMALL)
        .AddButton(Localized("new_player"), onNewPlayer, ButtonStyle::NORMAL)
        .SetMessageIcon(LinkQuestions::GetIcon(system))
        .SetForceMessage(true)
        .EnqeueMVMessageInstance();
}

void ExternalSignIn::ShowSigninError(ExternalAuthentication system) {
    std::string name = SocialManager::GetExternalAuthenticationName(system, false);
    MVMessage::ShowMessage(Localized("exsisting_player", "could_not_sign_in"),
                           FillText(Localized("exsisting_player", "could_not_sign_into_x"), name))
        .AddButton(Localized("ok"), {}, ButtonStyle::SMALL)
        .SetMessageIcon(LinkQuestions::GetIcon(system))
        .SetForceMessage(true)
        .EnqeueMVMessageInstance();
}
