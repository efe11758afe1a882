#pragma once
#include "engine/core/math/Color.h"
#include "engine/render/pictures/Sprite.h"
#include "engine/scene/Component.h"
#include "game/backend/account/SavedSignIn.h"

class Image;
class Text;

// The button of an outside login: its name and sign, and whether it is linked to the account.
class NativeSocialBttn : public Component {
public:
    // Pops when the state is another one than before.
    void SetConnected(bool set, bool instant);

    void OnStarted() override;

private:
    SavedSignIn::SignInMethod socialMethod = SavedSignIn::SignInMethod::Facebook;
    Ref<Text> buttonText; // may be missing
    Ref<Object> androidIcon, gameCenterIcon, facebookIcon, appleIcon;
    Ref<Image> connectedStatus, connectedBackground;
    Color connectedColor, notConnectedColor;
    AssetPtr<Sprite> checkMark, cross;
    std::optional<bool> isConnected; // as shown; none at first

    SCENE_FIELDS(socialMethod, buttonText, androidIcon, gameCenterIcon, facebookIcon, appleIcon,
                 connectedStatus, connectedBackground, connectedColor, notConnectedColor, checkMark, cross)
};
