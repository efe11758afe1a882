#pragma once
#include "engine/render/pictures/Sprite.h"
#include "engine/scene/assets/Template.h"

// The pictures and 3D cards of the shop's goods. Rewards show them too, with or without a shop.
class ShopArt : public Asset {
public:
    static AssetPtr<ShopArt> Get();

    std::vector<AssetPtr<Sprite>> greensSprites, toolsSprites, workshopSprites; // from few to many
    AssetPtr<Template> accessoryPrefab, partsPrefab, otherPrefab;               // each an AccessoryCard

private:
    SCENE_FIELDS(greensSprites, toolsSprites, workshopSprites, accessoryPrefab, partsPrefab, otherPrefab)
};
