/*
 * Dresses a shop card with what a bundle holds. SetToLayout writes the totals and, if the layout
 * has a stage, instantiates it under the shop, puts items, cabinets, parts and cars on its anchors
 * and returns the texture it is filmed into. Each kind of goods has its own anchors, and goods
 * beyond the last anchor are not shown. Pictures and car models may arrive later through
 * callbacks. Since the stage is no child of the card, it is placed, switched and destroyed
 * separately.
 */
#include "game/shop/BundleLayout.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/text/Culture.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/scene/Object.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/Text3D.h"
#include "game/backend/actions/ShopRecords.h"
#include "game/core/MVManagers.h"
#include "game/data/cars/CarTag.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/collections/MVUnicarManager.h"
#include "game/data/colors/ColorHandler.h"
#include "game/garage/catalogue/CarCatalogue.h"
#include "game/progression/toolbox/opening/ToolboxVisualizer.h"
#include "game/progression/toolbox/stage/ToolboxGraphics.h"
#include "game/shop/MVShop.h"
#include "game/shop/ShopArt.h"
#include "game/ui/MVMessage.h"
#include "game/ui/items/AccessoryCard.h"
#include "game/ui/items/ItemLook.h"
#include "game/visuals/cars/Car3DModel.h"
#include "game/visuals/cars/CarSpawner.h"
#include "game/visuals/stages/CaptureCarImages.h"
#include "game/visuals/stages/Layout3DElement.h"
#include <algorithm>

REGISTER_COMPONENT(BundleLayout);

static void ShowTotal(const Ref<Text>& label, int total) {
    if (!label) return;
    // Hides the parent and not just the label, so that whatever stands beside the number goes with
    // it when there is nothing to count.
    label->object->Parent()->SetActive(total > 0);
    label->SetText(FillText("{0:N0}", total));
}

static AccessoryCard& PlaceStillCard(const Template& made, Object& anchor) {
    AccessoryCard& card = *made.Instantiate(&anchor).Get<AccessoryCard>();
    card.DisableAnimator();
    card.GetTransform().Reset();
    // Comes after the reset, so that the small scale is the one that stays.
    card.GetTransform().SetLocalScale(0.1f);
    return card;
}

// Meant for one call per layout: another would append the key to the name again and put up a
// second stage, while only the newest is remembered.
AssetPtr<RenderTexture> BundleLayout::SetToLayout(const Bundle& bundle) {
    object->SetSiblingIndex(int(UI_Position));
    object->name += bundle.key;
    ShowTotal(greensText, bundle.greens);
    ShowTotal(toolsText, bundle.tools);
    ShowTotal(partsText, bundle.PartsTotal());
    // A layout of totals alone ends here, which is why the methods below check for a stage before
    // they use it.
    if (!stageTemplate) return nullptr;

    layout3DElement = stageTemplate->Instantiate(MVShop::instance->object).Get<Layout3DElement>();
    layout3DElement->object->name = "LayoutElement_" + bundle.key;
    // The alpha is 0 even with a colour given, so the stage's picture stays see-through where
    // nothing stands. A text that can't be parsed falls back to the default colour.
    if (!bundle.background_color.empty())
        layout3DElement->SetCameraBackgroundColor(
            Color::Parse(bundle.background_color).value_or(Color()).WithAlpha(0));
    AddAccessories(bundle);
    AddCabinets(bundle);
    AddParts(bundle);
    SpawnSpecificCars(bundle);
    return layout3DElement->CreateRenderTexture(750, 500, 2);
}

void BundleLayout::AddAccessories(const Bundle& bundle) {
    auto& anchors = layout3DElement->accessoriesPositions;
    std::vector<const BaseInventoryItem*> items = ItemLook::RarestFirst(bundle.items);
    // With 5 items and 3 anchors, the first three in the order of RarestFirst are shown.
    for (size_t i = 0; i < std::min(items.size(), anchors.size()); ++i)
        PlaceStillCard(*ShopArt::Get()->accessoryPrefab, *anchors[i]).SetToAccessory(*items[i]);
}

void BundleLayout::AddCabinets(const Bundle& bundle) {
    auto& anchors = layout3DElement->toolboxPositions;
    for (size_t i = 0; i < std::min(bundle.tool_cabinets.size(), anchors.size()); ++i) {
        auto model = MVMessage::instance->toolboxVisualizer->Get3DToolcabinetPrefab(bundle.tool_cabinets[i]);
        auto& cabinet = *model->Instantiate(anchors[i].Get()).Get<ToolboxGraphics>();
        cabinet.DisableShadow();
        cabinet.StartShopAnimation();
    }
}

void BundleLayout::AddParts(const Bundle& bundle) {
    const MVUnicarManager& unicars = *MVManagers::instance->mvUnicarManager;
    std::vector<std::pair<Ptr<UniCar>, int>> parts;
    // Keys that the game doesn't know are passed over before the anchors are given out, so they
    // leave no gap.
    for (auto& [key, amount] : bundle.bundleParts)
        if (unicars.HasUnicar(key)) parts.emplace_back(unicars.GetUnicarByKey(key), amount);
    // By rising Rarity; parts of equal Rarity keep the order they have in the bundle.
    std::ranges::stable_sort(parts, {}, [](auto& part) { return part.first->Rarity; });
    auto& anchors = layout3DElement->partsPositions;
    for (size_t i = 0; i < std::min(parts.size(), anchors.size()); ++i)
        AddPart(*parts[i].first, parts[i].second, *anchors[i]);
}

void BundleLayout::AddPart(const UniCar& unicar, int amount, Object& anchor) {
    const MVCarHandler& cars = *MVManagers::instance->mvCarhandler;
    const std::string& key = unicar.Uni_key;
    Color ground = UniCar::GetUnicarBackgroundColor(unicar.listIndex);
    // The share is the way towards black: 0.1 hardly changes the ground colour, 0.6 leaves 40
    // percent of it. Thus all tints of the card go back to one colour.
    auto darkened = [&](float share) { return Lerp(ground, Color(0, 0, 0), share); };

    AccessoryCard& card = PlaceStillCard(*ShopArt::Get()->partsPrefab, anchor);
    card.backgroundRenderer->SetEnabled(false);
    card.itemRimImage->SetEnabled(false);
    card.rarenessText->SetEnabled(false);
    card.itemNameText->SetEnabled(false);
    card.rarenessImage->SetColor(ground);
    card.SetRimColor();
    // A car that the player doesn't own yet is shown in a flat tint, half as bright as the ground,
    // through the overlay material.
    if (MVCarHandler::playerCarCatalogue.GetCatalougeStatusOfCar(key) != CarCatalougeStatus::OWNED) {
        card.itemImage->SetColor(darkened(0.5f));
        card.itemImage->SetMaterial(MVManagers::instance->colorHandler->spriteColorOverlayMaterial);
    }
    card.carImageBackground->object->SetActive(true);
    card.carImageBackground->SetSprite(cars.GetCarTagFromUniKey(key).tagBackgroundSprite);
    card.carImageBackground->SetColor(darkened(0.1f));
    card.itemNameImage->object->SetActive(true);
    card.itemNameImage->SetSprite(cars.GetUnicarNameSprite(key));
    Color outline = darkened(0.6f);
    card.SetPartsAmount(amount, outline);
    // The callback holds the card by reference, which only works because WhileAlive keeps it from
    // running after the card is gone. Amount and outline are copied, as this call is over by then.
    CaptureCarImages::GetUnicarSprite(
        key, WhileAlive(&card, [&card, amount, outline](const AssetPtr<Sprite>& picture) {
            card.itemImage->SetSprite(picture);
            card.SetPartsAmount(amount,
                                outline); // the picture has another place than its stand-in
        }));
}

void BundleLayout::SpawnSpecificCars(const Bundle& bundle) {
    const MVCarHandler& cars = *MVManagers::instance->mvCarhandler;
    std::optional<Color> dust;
    // Without a colour in the bundle, dust stays unset, which is different from a colour that
    // can't be parsed: that one becomes the default colour.
    if (!bundle.dust_color.empty()) dust = Color::Parse(bundle.dust_color).value_or(Color());
    auto& anchors = layout3DElement->carPositions;
    for (size_t i = 0; i < std::min(bundle.specific_unicars.size(), anchors.size()); ++i) {
        Ptr<BaseCarData> record = bundle.specific_unicars[i];
        // An empty record leaves its anchor bare; the cars after it keep their own anchors.
        if (!record) continue;
        // The callback shares ownership of the record, so it outlives the bundle if the model
        // comes late.
        CarSpawner::SpawnCarModelRaw(cars.Get3DModelRefrence(*record), *anchors[i],
                                     [record, dust](Car3DModel& model) {
                                         CarSpawner::AddSmokeWheelsRandomMovement(model, dust);
                                         // Completed on a copy, so that the bundle's own record
                                         // stays as it was.
                                         BaseCarData complete = *record;
                                         Car::CompleteBaseCarData(complete);
                                         model.SetCar(complete);
                                         model.SetShouldCheckTrackVariant(false);
                                         model.GetTransform().Reset();
                                         model.CreateShadow(false);
                                     });
    }
}

void BundleLayout::SetBundlePosition() {
    // Counted over all layouts, so that stages stand 100 apart. The first goes to x = 1100, the
    // ninth to 1900, the tenth to 1000, and the eleventh shares the first one's place. Layouts
    // without a stage use up a number too.
    bundleCount = (bundleCount + 1) % 10;
    if (layout3DElement)
        layout3DElement->GetTransform().SetPosition({float(bundleCount) * 100 + 1000, 500, 0});
}

void BundleLayout::SetLayout3DElement(bool show) {
    if (!layout3DElement) return;
    layout3DElement->object->SetActive(show);
    layout3DElement->SetFilmed(show); // the end of a reveal passes a hidden stage by
    // Switched on again, a cabinet would fall from the sky.
    for (auto* cabinet : layout3DElement->object->GetAllInChildren<ToolboxGraphics>())
        cabinet->StartShopAnimation();
}

void BundleLayout::OnDestroyed() {
    // The stage hangs under the shop's object, so it would outlast the card if it were not
    // destroyed here.
    if (_deleteOnDestroy && layout3DElement) layout3DElement->object->Destroy();
}
