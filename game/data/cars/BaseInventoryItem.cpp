#include "game/data/cars/BaseInventoryItem.h"
#include "engine/core/text/Culture.h"
#include "engine/render/pictures/Sprite.h"
#include "game/core/ExtensionMethods.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/collections/MVAccessoryManager.h"

REGISTER_ASSET(BaseInventoryItem);

static const MetadataCollectionAccessory* Known(const std::string& key) {
    auto& hub = MVManagers::instance;
    return hub && hub->mvAccessoryManager ? hub->mvAccessoryManager->GetAccessoryByKey(key) : nullptr;
}

void BaseInventoryItem::GetSpriteIcon(std::function<void(const AssetPtr<Sprite>&)> OnLoadIcon) const {
    if (iconAdressablePath.IsEmpty()) return;
    iconAdressablePath.Load([OnLoadIcon = std::move(OnLoadIcon)](const AssetPtr<Sprite>& icon) {
        if (OnLoadIcon) OnLoadIcon(icon);
    });
}

int BaseInventoryItem::Rareness() const {
    if (overwriteRareness != NoRareness) return overwriteRareness;
    auto* known = Known(key);
    return known ? known->Rarity - 1 : 0;
}

int BaseInventoryItem::RaceGroup() const {
    auto* known = Known(key);
    return known ? known->Group.value_or(-1) : -1;
}

bool BaseInventoryItem::IsAccessory() const {
    switch (itemType) {
    case ItemType::ACCESSORIES:
    case ItemType::BUMPERS:
    case ItemType::HOOD:
    case ItemType::EXHAUSTS:
    case ItemType::SPOILERS:
        return true;
    default:
        return false;
    }
}

bool BaseInventoryItem::IsOfItsKind() const {
    return itemType == ItemType::PLATES || itemType == ItemType::OTHER || itemType == ItemType::NOTSET;
}

std::string BaseInventoryItem::GetTooltip(int tooltipAmount) const {
    return FillText(
        Localized("new_accessory"), tooltipAmount,
        ExtensionMethods::Capitalize(LocalizationManager::instance->GetLocalizedAccessory(key).Name),
        MVManagers::instance->mvCarhandler->GetRarenessName(Rareness(), true));
}
