#pragma once
#include "engine/scene/Component.h"
#include <optional>

class NativeSocialBttn;
enum class ExternalAuthentication;

// The part of the settings where outside logins are linked to the account and taken off it. While there is
// none, it warns that only a recovery code could bring the account back.
class LinkedLogins : public Component {
public:
    // As the player record has them. What has changed since the last time moves.
    void Show();

    void Bttn_FacebookConnect();
    void Bttn_NativeSocialConnect();
    void Bttn_AppleConnect();
    void Bttn_FacebookConnectAbout();
    void Bttn_NativeConnectAbout();
    void Bttn_AppleAbout();

private:
    void ShowRecovery(bool isConnected);
    void ShowReconnectHint();
    static void AskToDisconnect(ExternalAuthentication system);

    std::optional<bool> previousFacebookConnected, previousNativeConnected, previousAppleConnected,
        previousConnected;

    double lastFacebookPress = -1;
    Ref<NativeSocialBttn> _facebookSocialBttn, _nativeSocialBttn, _appleSocialBttn;
    Ref<Object> _recoveryRect, hintRoom;

    SCENE_FIELDS(_facebookSocialBttn, _nativeSocialBttn, _appleSocialBttn, _recoveryRect, hintRoom)
    SCENE_OPERATIONS(Bttn_FacebookConnect, Bttn_NativeSocialConnect, Bttn_AppleConnect,
                     Bttn_FacebookConnectAbout, Bttn_NativeConnectAbout, Bttn_AppleAbout)
};
