#pragma once
#include "engine/scene/Component.h"

class MVSignin;
enum class ExternalAuthentication;

// The sign-up's way in by a login of another service. Where no player belongs to it, a new one may have it.
class ExternalSignIn : public Component {
public:
    void Bttn_ExternalFacebook();
    void Bttn_ExternalNativeSocial();
    void Bttn_ExternalApple();

private:
    // The link is made once the player has gone on to a new account.
    void OnNoConnectedPlayer(ExternalAuthentication system, const std::function<void()>& link);
    void OnFacebookNoConnectedPlayer();
    void OnNativeSocialNoConnectedPlayer();
    void OnAppleNoConnectedPlayer();
    static void ShowSigninError(ExternalAuthentication system);

    Ref<MVSignin> screen;

    SCENE_FIELDS(screen)
    SCENE_OPERATIONS(Bttn_ExternalFacebook, Bttn_ExternalNativeSocial, Bttn_ExternalApple)
};
