#include "game/shop/catalogue/ShopCards.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/text/Culture.h"
#include "engine/scene/Object.h"
#include "engine/ui/canvas/Mask.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "engine/ui/widgets/TextureImage.h"
#include "game/backend/MVGetImage.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/cars/CarTag.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/collections/MVUnicarManager.h"
#include "game/data/colors/ButtonColor.h"
#include "game/data/colors/ColorHandler.h"
#include "game/data/player/MVPlayerInventory.h"
#include "game/garage/widgets/CarNameAndTag.h"
#include "game/garage/widgets/LevelCircle.h"
#include "game/shop/ShopArt.h"
#include "game/shop/buttons/ShopButtonBundle.h"
#include "game/shop/buttons/ShopButtonParts.h"
#include "game/shop/catalogue/ShopPrices.h"
#include "game/ui/items/ItemLook.h"
#include <algorithm>

REGISTER_COMPONENT(ShopCards);

template <class Card> static Card& MakeCard(const Template& made, const std::string& name, Object& parent) {
    Object& card = made.Instantiate(&parent);
    card.name = name;
    return *card.Get<Card>();
}

ShopButton& ShopCards::CreateVirtualGoodButton(const VirtualGood& good, int packAmount,
                                               Object& section) const {
    auto& card = MakeCard<ShopButton>(good.HasTag("tall") ? *shopTallPrefab : *shopShortPrefab,
                                      good.shortCode, section);
    if (!good.HasTag("accessory") || !SetButtonToAccessory(card, good.shortCode))
        SetButtonToEverythingElse(card, good, packAmount);
    return card;
}

bool ShopCards::SetButtonToAccessory(ShopButton& card, const std::string& key) {
    const BaseInventoryItem* item = MVManagers::instance->mvPlayerinventory->GetAccessory(key);
    if (item) card.SetToAccessory(*item);
    return item;
}

void ShopCards::SetButtonToEverythingElse(ShopButton& card, const VirtualGood& good, int packAmount) {
    AssetPtr<ShopArt> art = ShopArt::Get();
    ColorHandler& colors = *MVManagers::instance->colorHandler;
    int place = card.object->SiblingIndex();
    auto showPack = [&](const AssetPtr<Sprite>& picture, const Color& ground) {
        card.itemImage->SetSprite(picture);
        card.SetRarenessColor(ground);
        card.SetAmountTexts(packAmount);
    };
    card.itemNameText->SetText(Localized(good.shortCode));
    if (good.HasTag("toolcabinet"))
        SetButtonToCabinet(card, ShopPrices::GetToolcabinetId(good.shortCode));
    else if (good.HasTag("greens"))
        showPack(ShopArt::Cycle(art->greensSprites, place + 3), colors.buttonColorHighlight->buttomColor);
    else if (good.HasTag("tools"))
        showPack(ShopArt::Cycle(art->toolsSprites, place), colors.toolsRedColor);
    else if (good.HasTag("slots"))
        showPack(ShopArt::Cycle(art->workshopSprites, place), card.itemRimImage->GetColor());

    if (good.shortCode == "greens_x14000" && card.particleRawImage) {
        card.particleRawImage->object->SetActive(true);
        colors.SetUpgradeParticle(*card.particleRawImage);
    }
    if (good.HasTag("deal")) card.SetXValue(2);
}

void ShopCards::SetButtonToCabinet(ShopButton& card, int id) {
    card.itemImage->SetSprite(MVManagers::instance->mvPlayerinventory->GetToolcabinetprite(id));
    RectTransform& picture = card.itemImage->object->GetRect();
    picture.SetAnchoredPosition({0, 16});
    picture.SetSize({183, 183});
    card.SetRarenessColor(ItemLook::RarityColor(id + 1));
    card.rarenessImage->Get<Mask>()->SetEnabled(true);
}

ShopButton& ShopCards::CreateVirtualGoodDailyButton(const VirtualGoodDaily& deal, Object& section) const {
    auto& card = MakeCard<ShopButton>(*shopTallPrefab, "DailyDeal", section);
    SetButtonToAccessory(card, deal.key);
    return card;
}

ShopButton& ShopCards::CreateVirtualGoodPartButton(const VirtualGoodParts& parts, Object& section) const {
    auto& card = MakeCard<ShopButtonParts>(*shopPartsPrefab, "DailyParts", section);
    Ptr<UniCar> unicar = MVManagers::instance->mvUnicarManager->GetUnicarByKey(parts.uni_key);
    const CarTag& tag = MVManagers::instance->mvCarhandler->GetCarTag(unicar->Primary_tag);
    card.carTagImage->SetSprite(tag.tagSprite);
    card.carTagImage->SetColor(tag.tagColor);
    card.uni_key = parts.uni_key;
    card.carNameAndTag->SetToUnicar(*unicar);
    card.carNameAndTag->SetFitInParent();
    card.SetAmountTexts(parts.amount);
    card.SetRarity(unicar->Rarity - 1);
    card.amount = parts.amount;
    card.FollowPlayer();
    return card;
}

// A section's first two children tell its colours: of texts, and of the ground.
Object& ShopCards::CreateLockedBttn(int unlockLevel, Object& section, bool enableButtomPart) const {
    Object& locked = lockedPrefab->Instantiate(&section);
    locked.Get<Image>()->SetColor(section.Child(1).Get<Image>()->GetColor());
    locked.Child(0).Get<Text>()->SetColor(section.Child(0).Get<Image>()->GetColor());
    locked.Child(1).SetActive(enableButtomPart);
    locked.Child(0).Get<Text>()->SetText(FillText(Localized("unlock_at_lvl"), unlockLevel));
    return locked;
}

ShopButton& ShopCards::CreateBundleButton(const Bundle& bundle, Object& parent) const {
    auto& card = MakeCard<ShopButtonBundle>(*shopBundlePrefab, "BundleShop_" + bundle.key, parent);
    DressBundle(card, bundle);
    card.titleText->SetText(Localized(bundle.key));
    if (bundle.value_multiplier > 1)
        card.SetXValue(bundle.value_multiplier);
    else
        card.DisableXValue();
    constexpr int64_t LatestEnd = 200'000'000'000; // a later one would be no date
    if (!bundle.use_time.empty())
        card.SetUpdateDaily(std::clamp<int64_t>(bundle.end_time, 0, LatestEnd) * 1000);

    card.layoutInstance =
        GetBundleLayoutPrefab(bundle.layout_key).Instantiate(&card.GetBttnTop()).Get<BundleLayout>();
    AssetPtr<RenderTexture> picture = card.layoutInstance->SetToLayout(bundle);
    card.layoutInstance->SetBundlePosition();
    card.SetLayoutMask(card.layoutInstance->maskSize);
    card.layout3DRawImage->SetTexture(picture.Shared());
    card.layout3DRawImage->SetEnabled(bool(picture));
    return card;
}

void ShopCards::DressBundle(ShopButtonBundle& card, const Bundle& bundle) {
    auto download = [&card](const std::string& url, auto show) {
        if (!url.empty())
            MVManagers::instance->mvGetImage->GetCachedImageFromURL(url, WhileAlive(&card, show));
    };
    download(bundle.url_background, &ShopButtonBundle::SetBundleBackgroundImage);
    download(bundle.url_foreground, &ShopButtonBundle::SetBundleForegroundImage);
    card.SetForegoundPosition(bundle.foreground_pos);
    if (!bundle.background_color.empty())
        card.SetBundleBackgroundColor(Color::Parse(bundle.background_color).value_or(Color()));
    if (!bundle.gradient_color.empty())
        card.SetBundleGradientColor(Color::Parse(bundle.gradient_color).value_or(Color()));
}

const Template& ShopCards::GetBundleLayoutPrefab(const std::string& layoutKey) const {
    for (auto& layout : _bundleLayouts)
        if (layout->Root().Get<BundleLayout>()->layoutKey == layoutKey) return *layout;
    Log::Failure("Could not find layout " + layoutKey);
    return *_bundleLayouts.at(0);
}
