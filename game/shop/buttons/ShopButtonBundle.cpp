#include "game/shop/buttons/ShopButtonBundle.h"
#include "engine/scene/Object.h"
#include "engine/ui/layout/LayoutElement.h"
#include "engine/ui/widgets/Image.h"
#include "engine/ui/widgets/TextureImage.h"
#include "game/ui/countdown/TimeUpdateUIText.h"

REGISTER_COMPONENT(ShopButtonBundle, ShopButton);

Object* ShopButtonBundle::GetForegroundObj() const {
    return _bundleForegroundImage ? _bundleForegroundImage->object : nullptr;
}

void ShopButtonBundle::SetLayoutInstance(bool show) {
    if (layoutInstance) layoutInstance->SetLayout3DElement(show);
}

void ShopButtonBundle::SetLayoutMask(BundleLayout::MaskSize size) {
    using enum BundleLayout::MaskSize;
    constexpr float Inside = 15, Beyond = -200;
    _maskRT->GetRect().SetLeftInset(size == LEFTOUT || size == LEFTANDRIGHTOUT ? Beyond : Inside);
    _maskRT->GetRect().SetRightInset(size == RIGHTOUT || size == LEFTANDRIGHTOUT ? Beyond : Inside);
    // The picture stays on the card while the middle of its mask moves.
    Vec3 place = _rawImageRT->transform.LocalPosition();
    place.x = size == RIGHTOUT ? -100 : size == LEFTOUT ? 100 : 0;
    _rawImageRT->transform.SetLocalPosition(place);
    if (size == NOMASK) layout3DRawImage->SetMasked(false);
}

void ShopButtonBundle::SetUpdateDaily(int64_t endTime) {
    endtimeEpoc = endTime;
    _timeObj->SetActive(true);
    _timeLeftUpdateUI->SetEndTime(DateTime::FromEpoch(endTime));
}

void ShopButtonBundle::SetBundleGradientColor(const Color& color) {
    _bundleGradientImage->SetColor(color);
    _bundleGradientImage->SetEnabled(true);
}

void ShopButtonBundle::SetBundleBackgroundColor(const Color& color) {
    _bundleBackgroundImageColored->SetColor(color);
}

static bool ShowDownloaded(const Ref<Image>& image, const AssetPtr<Texture>& texture) {
    if (!image || !texture) return false;
    image->SetSprite(MakeAsset<Sprite>(texture));
    image->SetEnabled(true);
    return true;
}

void ShopButtonBundle::SetBundleBackgroundImage(const AssetPtr<Texture>& texture) {
    ShowDownloaded(_bundleBackgroundImage, texture);
}

void ShopButtonBundle::SetBundleForegroundImage(const AssetPtr<Texture>& texture) {
    if (ShowDownloaded(_bundleForegroundImage, texture)) _bundleForegroundImage->SetNativeSize();
}

void ShopButtonBundle::SetForegoundPosition(Vec2 position) {
    if (Object* foreground = GetForegroundObj()) foreground->GetRect().SetAnchoredPosition(position);
}

void ShopButtonBundle::SetAsContentTop() {
    object->MakeFirst();
    _timeObj->SetActive(false);
    if (endtimeEpoc != -1) SetUpdateDaily(endtimeEpoc);
    if (layoutInstance) {
        layoutInstance->_deleteOnDestroy = false; // the stage is the original's
        layoutInstance->object->SetActive(false);
        if (layoutInstance->Hide3DOnPoup) layout3DRawImage->SetEnabled(false);
    }
    _backgroundMask->SetActive(false);
    object->Add<LayoutElement>().SetIgnored(true);
    RectTransform& place = object->GetRect();
    place.SetAnchors({0.5f, 1}, {0.5f, 1});
    place.SetPivot({0.5f, 0});
    place.SetAnchoredPosition({0, -30});
    object->transform.SetLocalScale(1); // the original may just pop
    PriceTag().object->SetActive(false);
    Get<Image>()->SetEnabled(false);
    HoldDown();
}

void ShopButtonBundle::SetPurchased() {
    ShopButton::SetPurchased();
    PriceTag().SetEnabled(true);
    PriceTag().SetColor(Color());
    _timeObj->SetActive(false);
}
