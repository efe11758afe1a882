#include "game/shop/buttons/BaseAccessoryButton.h"
#include "engine/core/WhileAlive.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/data/cars/BaseInventoryItem.h"
#include "game/ui/buttons/MVButton.h"
#include "game/ui/items/ItemLook.h"

REGISTER_COMPONENT(BaseAccessoryButton);

void BaseAccessoryButton::SetToAccessory(const BaseInventoryItem& item) {
    item.GetSpriteIcon(WhileAlive(itemImage.Get(), &Image::SetSprite));
    itemNameText->SetText(ItemLook::NameOf(item));
    SetRarity(item.Rareness());
}

void BaseAccessoryButton::SetRarity(int rarity) {
    rarenessText->object->Parent()->SetActive(true); // its plate
    rarenessText->SetText(ItemLook::RarityName(rarity));
    SetRarenessColor(ItemLook::RarityColor(rarity));
}

void BaseAccessoryButton::SetRarenessColor(const Color& color) {
    rarenessImage->SetColor(color);
    itemRimImage->SetColor(ItemLook::RimColor(color));
}

void BaseAccessoryButton::PopButton(float delay, bool showHighlight) {
    Tweens::Scale(*object, Vec3(0.8f, 1.2f, 1), 0.15f)
        .Delay(delay)
        .With(Ease::QuadIn)
        .Unscaled()
        .OnStart([this, showHighlight] {
            if (showHighlight) Get<MVButton>()->SetHighlight(true);
        })
        .OnComplete([this] { Tweens::Scale(*object, 1, 0.1f).With(Ease::QuadOut).Unscaled(); });
}
