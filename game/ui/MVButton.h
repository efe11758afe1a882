#pragma once
#include "engine/render/Sprite.h"
#include "engine/scene/Component.h"

class Image;

// The game's button.
class MVButton : public Component {
public:
    void SetButtonIcon(const AssetPtr<Sprite>& icon);

private:
    Ref<Image> buttonIcon;

    SCENE_FIELDS(buttonIcon)
};
