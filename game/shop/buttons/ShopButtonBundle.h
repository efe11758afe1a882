#pragma once
#include "engine/scene/assets/Asset.h"
#include "game/shop/BundleLayout.h"
#include "game/shop/buttons/ShopButton.h"

class Texture;
class TimeUpdateUIText;

// The wide card of a bundle, with the picture of its stage.
class ShopButtonBundle : public ShopButton {
public:
    Ref<Text> titleText;
    Ref<TextureImage> layout3DRawImage;
    Ref<BundleLayout> layoutInstance;

    Object& GetBttnTop() const { return *_bttnTopRT; }
    Object* GetForegroundObj() const;
    void SetLayoutInstance(bool show);
    void SetLayoutMask(BundleLayout::MaskSize size);
    // Counts down to that time, in milliseconds since 1970.
    void SetUpdateDaily(int64_t endTime);

    void SetBundleGradientColor(const Color& color);
    void SetBundleBackgroundColor(const Color& color);
    // Without a texture they stay as they are.
    void SetBundleBackgroundImage(const AssetPtr<Texture>& texture);
    void SetBundleForegroundImage(const AssetPtr<Texture>& texture);
    void SetForegoundPosition(Vec2 position);

    // For a copy of a card: it becomes the head of the panel that it lies in.
    void SetAsContentTop();
    void SetPurchased() override;

private:
    Ref<Image> _bundleBackgroundImage, _bundleBackgroundImageColored, _bundleForegroundImage,
        _bundleGradientImage;
    Ref<Object> _bttnTopRT, _maskRT, _rawImageRT, _timeObj, _backgroundMask;
    Ref<TimeUpdateUIText> _timeLeftUpdateUI;
    int64_t endtimeEpoc = -1;

    SCENE_FIELDS(titleText, layout3DRawImage, layoutInstance, _bundleBackgroundImage,
                 _bundleBackgroundImageColored, _bundleForegroundImage, _bundleGradientImage, _bttnTopRT,
                 _maskRT, _rawImageRT, _timeObj, _backgroundMask, _timeLeftUpdateUI, endtimeEpoc)
};
