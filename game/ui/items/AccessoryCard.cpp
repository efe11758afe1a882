#include "game/ui/items/AccessoryCard.h"
#include "engine/animation/Animator.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/time/Clock.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/ui/text/Text3D.h"
#include "game/core/ExtensionMethods.h"
#include "game/data/cars/BaseInventoryItem.h"
#include "game/ui/items/ItemLook.h"

REGISTER_COMPONENT(AccessoryCard);

void AccessoryCard::SetToAccessory(const BaseInventoryItem& item) {
    int rarity = item.Rareness();
    object->name = std::to_string(rarity);
    item.GetSpriteIcon(WhileAlive(itemImage.Get(), &SpriteRenderer::SetSprite));
    itemNameText->SetText(ItemLook::NameOf(item));
    rarenessText->object->Parent()->SetActive(true); // its plate
    rarenessText->SetText(ItemLook::RarityName(rarity));
    rarenessImage->SetColor(ItemLook::RarityColor(rarity));
    SetRimColor();
}

void AccessoryCard::SetToOther(const AssetPtr<Sprite>& sprite, const Color& color, const std::string& text,
                               float size, bool useRim) {
    itemImage->SetSprite(sprite);
    itemImage->GetTransform().SetLocalScale(size);
    itemNameText->SetText(ExtensionMethods::Capitalize(text));
    rarenessImage->SetColor(color);
    SetRimColor();
    itemRimImage->object->SetActive(useRim);
    rarenessImage->object->SetActive(useRim);
    if (!useRim) itemImage->object->Parent()->transform.SetLocalPosition({0, 0, -0.02f}); // the middle
}

void AccessoryCard::SetRimColor() { itemRimImage->SetColor(ItemLook::RimColor(rarenessImage->GetColor())); }

void AccessoryCard::ShowAmount(const std::string& text) {
    partsObj->SetActive(true);
    partsText->SetText(text);
    partsTextOutline->SetText(text);
}

void AccessoryCard::SetPartsAmount(int amount, const Color& outline) {
    ShowAmount("x" + std::to_string(amount));
    partsTextOutline->SetColor(outline);
    // A car's picture hangs from its upper edge; the placeholder stands around its middle.
    bool isPlaceholder = itemImage->GetSprite() && itemImage->GetSprite()->name.ends_with("unknown_car");
    itemImage->GetTransform().SetLocalPosition({0, isPlaceholder ? 0.45f : 1.45f, 0});
    itemImage->GetTransform().SetLocalScale({0.8f, 0.8f, 1});
}

void AccessoryCard::SetOtherAmount(const std::string& text) {
    ShowAmount(text);
    partsText->SetColor(Color());
    for (auto& label : {partsText, partsTextOutline}) {
        Transform& place = label->GetTransform();
        place.SetLocalPosition({50, -30, 0});
        place.SetLocalScale(place.LocalScale() * 1.5f);
    }
    partsObj->Child(0).SetActive(false);
}

void AccessoryCard::DisableBackground() {
    backgroundRenderer->SetEnabled(false);
    itemImage->GetTransform().SetLocalPosition({0, 0, 0.1f});
}

void AccessoryCard::DisableAnimator() {
    accessoryCardAnimator->SetEnabled(false);
    animatedObj->transform.SetLocalRotation(NoRotation);
    backgroundRenderer->GetTransform().SetLocalPosition({0, 0, 0});
}

void AccessoryCard::SetShop() {
    Animator& animator = *accessoryCardAnimator;
    if (animator.IsInitialised() && animator.object->IsActiveInScene()) {
        animator.Trigger("shop");
        animator.Advance(0); // or the first picture would show it as it ends
        setShopOnStart = false;
    }
    animatedObj->transform.SetLocalRotation(NoRotation);
}

void AccessoryCard::StartHighlight() {
    highlightObj->SetActive(true);
    moveHighlight = true;
}

void AccessoryCard::OnStarted() {
    if (backgroundRenderer) backgroundRenderer->sortingOrder = -1;
    if (setShopOnStart) SetShop();
}

void AccessoryCard::OnUpdate() {
    if (setShopOnStart) SetShop();
    if (!moveHighlight) return;
    Vec3 place = highlightTransform->transform.LocalPosition();
    place.x -= 0.4f * Clock::FrameTime();
    if (place.x < -0.3f) place.x += 1;
    highlightTransform->transform.SetLocalPosition(place);
}
