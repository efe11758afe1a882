#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/assets/Asset.h"
#include "game/garage/list/CarSorting.h"
#include "game/ui/TooltipsHandler.h"

class Image;
class Sprite;

// Shows how a car list is sorted.
class CarSortingBttn : public Component {
public:
    void SetSortingIcon(CarSortTypes type);
    void SetSortingTooltip(CarSortTypes type);

private:
    std::vector<AssetPtr<Sprite>> sortingSpriteList; // by type
    Ref<Image> sortingImage;
    ToolTipAnchor anchor = ToolTipAnchor::BUTTOM; // of the tooltip

    SCENE_FIELDS(sortingSpriteList, sortingImage, anchor)
};
