#pragma once
#include "engine/core/math/Color.h"
#include "engine/render/pictures/Sprite.h"
#include "engine/scene/Component.h"

class Animator;
class BaseInventoryItem;
class Renderer;
class SpriteRenderer;
class Text3D;

// An item, a resource or the parts of a car type on a card in a 3D stage. Like a car, it faces forwards.
class AccessoryCard : public Component {
public:
    void SetToAccessory(const BaseInventoryItem& item);
    void SetToOther(const AssetPtr<Sprite>& sprite, const Color& color, const std::string& text, float size,
                    bool useRim);
    void SetPartsAmount(int amount, const Color& outline);
    void SetOtherAmount(const std::string& text);
    // The rim takes a lighter tone of the card's colour.
    void SetRimColor();

    void DisableBackground();
    void DisableAnimator();
    // It sways as in a shop window, as soon as it is seen.
    void SetShopOnStart() { setShopOnStart = true; }
    void SetShop();
    void StartHighlight();

    void OnStarted() override;
    void OnUpdate() override;

    Ref<Text3D> itemNameText, rarenessText, partsText, partsTextOutline;
    Ref<SpriteRenderer> itemImage, rarenessImage, itemRimImage, itemNameImage, carImageBackground;
    Ref<Renderer> backgroundRenderer;

private:
    void ShowAmount(const std::string& text);

    Ref<Object> highlightObj, highlightTransform, partsObj;
    Ref<Animator> accessoryCardAnimator;
    Ref<Object> animatedObj; // the root keeps the turn that its owner gives it
    bool moveHighlight = false, setShopOnStart = false;

    SCENE_FIELDS(itemNameText, rarenessText, partsText, partsTextOutline, itemImage, rarenessImage,
                 itemRimImage, itemNameImage, carImageBackground, backgroundRenderer, highlightObj,
                 highlightTransform, partsObj, accessoryCardAnimator, animatedObj)
    SCENE_OPERATIONS(StartHighlight)
};
