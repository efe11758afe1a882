#pragma once
#include "engine/core/Color.h"
#include "engine/render/Sprite.h"
#include "engine/scene/Component.h"

class Image;

// Shows beside a login's button whether it is linked to the account.
class NativeSocialBttn : public Component {
public:
    // Pops when the state is another one than before.
    void SetConnected(bool set, bool instant);

private:
    Ref<Image> connectedStatus, connectedBackground;
    Color connectedColor, notConnectedColor;
    AssetPtr<Sprite> checkMark, cross;
    std::optional<bool> isConnected; // as shown; none at first

    SCENE_FIELDS(connectedStatus, connectedBackground, connectedColor, notConnectedColor, checkMark, cross)
};
