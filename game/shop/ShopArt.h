#pragma once
#include "engine/core/math/Color.h"
#include "engine/render/pictures/Sprite.h"
#include "engine/scene/assets/Template.h"

// The pictures, colours and 3D cards of the shop's goods. Rewards show them too, with or without a shop.
class ShopArt : public Asset {
public:
    static AssetPtr<ShopArt> Get();
    // Beyond the last picture they begin with the first one again.
    static const AssetPtr<Sprite>& Cycle(const std::vector<AssetPtr<Sprite>>& sprites, int place) {
        return sprites.at(size_t(place) % sprites.size());
    }

    std::vector<AssetPtr<Sprite>> greensSprites, toolsSprites, workshopSprites; // from few to many
    AssetPtr<Template> accessoryPrefab, partsPrefab, otherPrefab;               // each an AccessoryCard
    Color workshopBlue, missingFundsRed, missingFundsGray;

private:
    SCENE_FIELDS(greensSprites, toolsSprites, workshopSprites, accessoryPrefab, partsPrefab, otherPrefab,
                 workshopBlue, missingFundsRed, missingFundsGray)
};
