#include "game/ui/message/LinkQuestions.h"
#include "engine/core/text/Culture.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/SignInRequests.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/storage/LostAnswer.h"
#include "game/data/player/GSPlayer.h"
#include "game/outside/SocialManager.h"
#include "game/ui/MVMessage.h"
#include "services/backend/BackendSdk.h"

void LinkQuestions::ShowLinkError(ExternalAuthentication system, bool wasLost) {
    std::string text = wasLost ? Localized(LostAnswer::Explain().reason)
                               : FillText(Localized("settings", "link_account_native_error"),
                                          SocialManager::GetExternalAuthenticationName(system, false));
    MVMessage::ShowMessage(SocialManager::GetExternalAuthenticationName(system, true), text)
        .AddOk()
        .SetMessageIcon(MessageIcons::ALPHA)
        .EnqeueMVMessageInstance();
}

void LinkQuestions::AskFacebook() {
    MVMessage::ShowMessage(Localized("facebook_popup"),
                           FillText(Localized("facebook_popup_message"), Localized("facebook_data")))
        .AddButton(
            "<sprite=31> " + Localized("connect"),
            [] {
                MVManagers::Backend().signIn->FacebookConnect_bttn(
                    {}, [](auto& answer) { ShowLinkError(ExternalAuthentication::FB, answer.IsLost()); });
            },
            ButtonStyle::FACEBOOK)
        .AddButton(Localized("wait"), {}, ButtonStyle::SMALL)
        .SetCanPressBackground(false)
        .SetMessageIcon(MessageIcons::FACEBOOK)
        .EnqeueMVMessageInstance();
}

bool LinkQuestions::AskConnectToFacebook() {
    constexpr int LowestLevel = 3; // newcomers have enough to find out
    auto player = MVManagers::MyPlayer();
    if (!player || player->IsConnectedToFacebook() || !player->driver_progression ||
        player->driver_progression->GetLevel() < LowestLevel)
        return false;
    AskFacebook();
    return true;
}

MessageIcons LinkQuestions::GetIcon(ExternalAuthentication system) {
    switch (system) {
    case ExternalAuthentication::FB:
        return MessageIcons::FACEBOOK;
    case ExternalAuthentication::GC:
        return MessageIcons::GAMECENTER;
    case ExternalAuthentication::AP:
        return MessageIcons::APPLE;
    default:
        return MessageIcons::GOOGLEPLAY;
    }
}
