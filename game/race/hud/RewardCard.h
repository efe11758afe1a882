#pragma once
#include "engine/render/pictures/Sprite.h"
#include "game/ui/MVResources.h"

class Image;
class Text;

// The prize of a quick race. After a moment it flies from here into the player's counters.
class RewardCard : public Component {
public:
    // Greens or tools.
    void HandOut(RessourcesIcons type, int amount);

    void OnDestroyed() override;

private:
    static void AddToPlayer(RessourcesIcons type, int amount);

    Ref<Image> picture;
    Ref<Text> amountText;
    AssetPtr<Sprite> greensSprite, toolsSprite;

    SCENE_FIELDS(picture, amountText, greensSprite, toolsSprite)
};
