#pragma once
#include "engine/core/math/Color.h"
#include "engine/scene/Component.h"

class BaseInventoryItem;
class Image;
class Text;

// A button that shows an item. What a press does is its owner's business.
class BaseAccessoryButton : public Component {
public:
    Ref<Text> itemNameText, rarenessText;
    Ref<Image> itemImage, rarenessImage, itemRimImage;

    // Icon, name and rarity.
    void SetToAccessory(const BaseInventoryItem& item);
    void SetRarity(int rarity);
    // Of the ground behind the icon, and of its rim.
    void SetRarenessColor(const Color& color);
    // Out of nothing, when its owner has shrunk it before.
    virtual void PopButton(float delay, bool showHighlight);

private:
    SCENE_FIELDS(itemNameText, rarenessText, itemImage, rarenessImage, itemRimImage)
};
