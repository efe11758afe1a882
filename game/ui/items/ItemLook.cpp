#include "game/ui/items/ItemLook.h"
#include "engine/core/WhileAlive.h"
#include "engine/ui/widgets/TextureImage.h"
#include "game/core/ExtensionMethods.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/cars/CarTag.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/colors/ColorExtension.h"
#include "game/data/colors/ColorHandler.h"
#include "game/data/player/MVPlayerInventory.h"
#include "game/visuals/stages/CaptureCarImages.h"
#include <algorithm>

std::string ItemLook::NameOf(const BaseInventoryItem& item) {
    return ExtensionMethods::Capitalize(LocalizationManager::instance->GetLocalizedAccessory(item.key).Name);
}

std::string ItemLook::RarityName(int rarity, bool colored) {
    return MVManagers::instance->mvCarhandler->GetRarenessName(rarity, colored);
}

const Color& ItemLook::RarityColor(int rarity) {
    return MVManagers::instance->colorHandler->GetRarityColor(rarity);
}

Color ItemLook::RimColor(const Color& color) {
    auto [hue, saturation, value] = ColorExtension::ColorToHSV(color);
    return ColorExtension::ColorFromHSV(std::fmod(hue + 10, 360.0f), saturation, Clamp01(value + 0.25f),
                                        color.a);
}

std::vector<const BaseInventoryItem*> ItemLook::RarestFirst(const std::vector<std::string>& keys) {
    std::vector<const BaseInventoryItem*> items;
    for (const std::string& key : keys)
        if (auto* item = MVManagers::instance->mvPlayerinventory->GetAccessory(key)) items.push_back(item);
    std::ranges::stable_sort(items, std::greater(), &BaseInventoryItem::Rareness);
    return items;
}

std::function<void(const AssetPtr<Texture>&)>
ItemLook::CarPicture(TextureImage& image, const std::string& uni_key, const Color& silhouette) {
    bool isOwned =
        MVCarHandler::playerCarCatalogue.GetCatalougeStatusOfCar(uni_key) == CarCatalougeStatus::OWNED;
    return WhileAlive(&image, [=, &image](const AssetPtr<Texture>& picture) {
        if (!picture) return;
        image.SetTexture(picture);
        image.SetColor(isOwned ? Color() : silhouette);
        image.SetMaterial(isOwned ? nullptr : MVManagers::instance->colorHandler->colorOverlayMaterial);
    });
}

void ItemLook::ShowCarType(TextureImage& image, const std::string& uni_key) {
    const MVCarHandler& cars = *MVManagers::instance->mvCarhandler;
    CaptureCarImages::GetUnicarTexture(
        uni_key, CarPicture(image, uni_key, cars.GetCarTagFromUniKey(uni_key).GetDarkenTagColor()));
}
