#include "game/shell/settings/LinkedLogins.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/text/Culture.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/AccountRequests.h"
#include "game/backend/account/SignInRequests.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/player/GSPlayer.h"
#include "game/outside/SocialManager.h"
#include "game/shell/settings/MVSettings.h"
#include "game/social/signin/NativeSocialBttn.h"
#include "game/ui/MVMessage.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/message/LinkQuestions.h"
#include "services/backend/BackendSdk.h"

REGISTER_COMPONENT(LinkedLogins);

using enum ExternalAuthentication;

static std::string Name(ExternalAuthentication system) {
    return SocialManager::GetExternalAuthenticationName(system, false);
}
static const PlayerSocialAuthentication* Login(ExternalAuthentication system) {
    return MVManagers::MyPlayer()->GetExternalAuthentication(system);
}
static bool LostFacebookConnection() { return Login(FB) && !Login(FB)->active; }

void LinkedLogins::Show() {
    auto show = [](NativeSocialBttn& button, bool isConnected, std::optional<bool>& previous) {
        button.SetConnected(isConnected, previous.value_or(isConnected) == isConnected);
        previous = isConnected;
    };
    ShowRecovery(MVManagers::MyPlayer()->HasLinkedLogin());
    show(*_facebookSocialBttn, MVManagers::MyPlayer()->IsConnectedToFacebook() && !LostFacebookConnection(),
         previousFacebookConnected);
    show(*_nativeSocialBttn, Login(GY), previousNativeConnected);
    show(*_appleSocialBttn, Login(AP), previousAppleConnected);
    Tweens::Cancel(*this);
    if (LostFacebookConnection()) Tweens::Call(this, 1, [this] { ShowReconnectHint(); });
}

// The rows above it are to be read.
void LinkedLogins::ShowReconnectHint() {
    TooltipsHandler::ShowTooltip(Localized("facebook_reconnect"), *_facebookSocialBttn->object)
        .SetAnchor(ToolTipAnchor::TOP)
        .SetOffset(50)
        .SetFollowTargetPosition(true, false)
        .SetRoom(*hintRoom)
        .Start();
}

void LinkedLogins::ShowRecovery(bool isConnected) {
    Object& section = *_recoveryRect;
    std::optional<bool> wasConnected = std::exchange(previousConnected, isConnected);
    if (!wasConnected) return section.SetActive(!isConnected);
    if (*wasConnected == isConnected) return;
    Tweens::Cancel(section);
    if (*wasConnected) section.transform.SetLocalScale(0);
    section.SetActive(true);
    Tweens::Scale(section, isConnected ? 0.0f : 1.0f, 0.2f)
        .Delay(isConnected ? 0.5f : 0)
        .With(Ease::Spring)
        .OnComplete([&section, isConnected] { section.SetActive(!isConnected); });
}

static void OnExternalConnect() { MVSettings::ReloadPlayer(); }

static OnFailed TellOf(ExternalAuthentication system) {
    return [system](const BackendAnswer& answer) { LinkQuestions::ShowLinkError(system, answer.IsLost()); };
}

void LinkedLogins::Bttn_FacebookConnect() {
    TooltipsHandler::HideTooltips();
    bool isDoubleTap = Clock::RealSeconds() < std::exchange(lastFacebookPress, Clock::RealSeconds()) + 1;
    if (Login(FB) && !LostFacebookConnection()) { // a lost one is linked again
        if (!isDoubleTap) AskToDisconnect(FB);    // else it was linked just now
        return;
    }
    MVManagers::Backend().signIn->FacebookConnect_bttn(OnExternalConnect, TellOf(FB));
}

void LinkedLogins::Bttn_NativeSocialConnect() {
    if (Login(GY)) return AskToDisconnect(GY);
    if (SocialManager::IsAuthenticated())
        return MVManagers::Backend().signIn->ConnectNativeSocial(false, true, true, OnExternalConnect,
                                                                 TellOf(GY));
    SocialManager::instance->TryAuthenticateAuthenticate(
        true, WhileAlive(this, &LinkedLogins::Bttn_NativeSocialConnect),
        [] { LinkQuestions::ShowLinkError(GY); });
}

void LinkedLogins::Bttn_AppleConnect() {
    if (Login(AP)) return AskToDisconnect(AP);
    MVManagers::Backend().signIn->ConnectApple(false, true, true, OnExternalConnect,
                                               [] { LinkQuestions::ShowLinkError(AP); }, {});
}

void LinkedLogins::AskToDisconnect(ExternalAuthentication system) {
    std::string player = MVManagers::MyPlayer()->PlayerDisplayName();
    auto question =
        system == FB
            ? MVMessage::ShowMessage(Localized("disconnect_facebook"),
                                     FillText(Localized("disconnect_facebook_explained"), player))
            : MVMessage::ShowMessage(FillText(Localized("disconnect_x"), Name(system)),
                                     FillText(Localized("disconnect_x_explained"), Name(system), player));
    auto disconnect = [system] {
        // When only the answer was lost, the login is gone all the same.
        auto onError = [system](const BackendAnswer& answer) {
            LinkQuestions::ShowLinkError(system, answer.IsLost());
            MVSettings::ReloadPlayer();
        };
        MVManagers::Backend().account->SocialDisconnectWithPassword(
            system, [] { MVSettings::ReloadPlayer(); }, onError);
    };
    question.AddButton(Localized("disconnect"), disconnect, ButtonStyle::SMALL)
        .AddButton(Localized("wait"), {}, ButtonStyle::NORMAL)
        .SetMessageIcon(LinkQuestions::GetIcon(system))
        .EnqeueMVMessageInstance();
}

static MVMessageInstance About(ExternalAuthentication system) {
    std::string text = system == FB ? Localized("link_account_text") + "\n\n" + Localized("facebook_data")
                                    : FillText(Localized("link_account_native"), Name(system));
    return MVMessage::ShowMessage(Localized("link_account"), text)
        .SetMessageIcon(LinkQuestions::GetIcon(system));
}

void LinkedLogins::Bttn_FacebookConnectAbout() { MVSettings::Explain(About(FB).SetYOffset(100)); }
void LinkedLogins::Bttn_NativeConnectAbout() { MVSettings::Explain(About(GY)); }
void LinkedLogins::Bttn_AppleAbout() { MVSettings::Explain(About(AP)); }
