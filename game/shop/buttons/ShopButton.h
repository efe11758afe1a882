#pragma once
#include "game/shop/buttons/BaseAccessoryButton.h"

class TextureImage;

// The card of an offer in the shop.
class ShopButton : public BaseAccessoryButton {
public:
    Ref<Text> prizeText; // its parent is the price tag
    // Optional.
    Ref<Image> prizeBackground;
    Ref<TextureImage> particleRawImage;
    bool isPurchased = false;

    void PopButton(float delay, bool showHighlight) override;
    // The badge that tells how good the offer is.
    void SetXValue(const std::string& text);
    void SetXValue(int multiplier);
    void DisableXValue();
    Object* GetValueX() const { return _xValueObj.Get(); }
    void SetAmountTexts(const std::string& text);
    void SetAmountTexts(int amount);
    void SetPriceColors(const Color& text, const Color& tag);
    // For good: the shop makes new cards for new offers.
    virtual void SetPurchased();

protected:
    Image& PriceTag() const;
    void HoldDown();

private:
    void PopWhite(float delay);

    std::vector<Ref<Text>> _amountTexts;
    // Optional.
    Ref<Image> whiteOverlay;
    Ref<Object> _xValueObj; // its second child takes the shine
    Ref<Text> _xValueTMP;

    SCENE_FIELDS(prizeText, prizeBackground, particleRawImage, whiteOverlay, _amountTexts, _xValueObj,
                 _xValueTMP)
};
