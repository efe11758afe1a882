#include "game/social/signin/NativeSocialBttn.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/backend/account/SavedSignIn.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/data/player/GSPlayer.h"
#include "game/outside/SocialManager.h"

REGISTER_COMPONENT(NativeSocialBttn);

void NativeSocialBttn::OnStarted() {
    for (auto& icon : {androidIcon, gameCenterIcon, facebookIcon, appleIcon}) icon->SetActive(false);
    auto show = [this](Object& icon, ExternalAuthentication system) {
        icon.SetActive(true);
        if (buttonText) buttonText->SetText(SocialManager::GetExternalAuthenticationName(system, true));
    };
    if (socialMethod == SavedSignIn::SignInMethod::Native) show(*androidIcon, ExternalAuthentication::GY);
    if (socialMethod == SavedSignIn::SignInMethod::Apple) show(*appleIcon, ExternalAuthentication::AP);
    if (socialMethod == SavedSignIn::SignInMethod::Facebook) show(*facebookIcon, ExternalAuthentication::FB);
}

void NativeSocialBttn::SetConnected(bool set, bool instant) {
    connectedBackground->SetColor(set ? connectedColor : notConnectedColor);
    connectedStatus->SetSprite(set ? checkMark : cross);
    if (!instant && isConnected != set) {
        Object& mark = *connectedBackground->object;
        mark.transform.SetLocalScale(1);
        Tweens::Scale(mark, 1.15f, 0.1f).With(Ease::QuadIn).OnComplete([this] {
            Tweens::Scale(*connectedBackground->object, 1, 0.1f).Delay(0.05f).With(Ease::QuadOut);
        });
        MVSoundManager::Play(&MVSoundManager::ss_Pop);
    }
    isConnected = set;
}
