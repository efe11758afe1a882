#include "game/shop/buttons/ShopButton.h"
#include "engine/core/text/Culture.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/colors/ColorHandler.h"
#include "game/ui/buttons/ButtonHighlight.h"
#include "game/ui/buttons/MVButton.h"
#include "game/ui/items/ItemLook.h"

REGISTER_COMPONENT(ShopButton, BaseAccessoryButton);

void ShopButton::PopButton(float delay, bool showHighlight) {
    BaseAccessoryButton::PopButton(delay, showHighlight);
    if (whiteOverlay) PopWhite(delay);
}

void ShopButton::PopWhite(float delay) {
    constexpr float Fade = 0.1f, Flash = 2 * Fade + 0.05f;
    Image& white = *whiteOverlay;
    auto show = [&white](float time) { white.SetAlpha(Clamp01(std::min(time, Flash - time) / Fade)); };
    Tweens::Value(&white, 0, Flash, Flash, show)
        .Delay(delay)
        .Unscaled()
        .OnStart([&white] { white.object->SetActive(true); })
        .OnComplete([&white] { white.object->SetActive(false); });
}

void ShopButton::SetXValue(const std::string& text) {
    if (!_xValueObj) return;
    Object& badge = *_xValueObj;
    badge.SetActive(true);
    _xValueTMP->SetText(text);
    Tweens::Call(&badge, 2, [&badge] {
        Object& shine = MVManagers::instance->colorHandler->highlightPrefab->Instantiate(&badge.Child(1));
        shine.Get<ButtonHighlight>()->DisableSpark();
    });
}

void ShopButton::SetXValue(int multiplier) { SetXValue(FillText(Localized("x_value"), multiplier)); }

void ShopButton::DisableXValue() {
    if (_xValueObj) _xValueObj->SetActive(false);
}

void ShopButton::SetAmountTexts(const std::string& text) {
    for (auto& label : _amountTexts) {
        label->object->SetActive(true);
        label->SetText(text);
    }
}

void ShopButton::SetAmountTexts(int amount) { SetAmountTexts(FillText("x{0:N0}", amount)); }

Image& ShopButton::PriceTag() const { return *prizeText->object->Parent()->Get<Image>(); }

void ShopButton::SetPriceColors(const Color& text, const Color& tag) {
    prizeText->SetColor(text);
    PriceTag().SetColor(tag);
}

void ShopButton::HoldDown() { Get<MVButton>()->SetIsPressed(true); }

void ShopButton::SetPurchased() {
    isPurchased = true;
    HoldDown();
    prizeText->SetFits(true);
    prizeText->SetText("<b>" + Culture::Current().ToUpper(Localized("purchased")));
    prizeText->SetColor(ItemLook::RarityColor(1));
    PriceTag().SetEnabled(false);
    if (prizeBackground) prizeBackground->SetEnabled(true);
}
