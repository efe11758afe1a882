#include "game/garage/workshop/WorkshopItemList.h"
#include "engine/core/text/Culture.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/ScrollView.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/cars/Car.h"
#include "game/data/player/MVPlayerInventory.h"
#include "game/shop/buttons/AccessoryButton.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/buttons/MVButton.h"
#include "game/visuals/cars/Car3DModel.h"
#include "game/visuals/items/InventoryItems.h"
#include <algorithm>
#include <set>

REGISTER_COMPONENT(WorkshopItemList);

// Some bodies lack a mount point, as one with a wing of its own lacks the spoiler's.
static bool HasPlaceFor(const Car3DModel* model, const BaseInventoryItem& item) {
    auto* mounted = dynamic_cast<const AccessoryInventoryItem*>(&item);
    if (!model || !mounted) return true;
    Object* mount = model->GetAccessoryPlacementTransform(mounted->transformPlacement);
    return mount && mount->IsActive();
}

static void TellThatItDoesNotFit(Object& button) {
    TooltipsHandler::ShowTooltip(Localized("item_does_not_fit"), button)
        .SetAnchor(ToolTipAnchor::TOP)
        .SetOffset(110)
        .StartBriefly();
}

// Spare ones by rareness and key, then those that are only on the car, by key.
std::vector<WorkshopItemList::Entry> WorkshopItemList::ListItems(BaseInventoryItem::ItemType type,
                                                                 const Car& car) {
    const MVPlayerInventory& inventory = *MVManagers::instance->mvPlayerinventory;
    std::set<std::string> fitted;
    if (type != BaseInventoryItem::ItemType::BUCKETS) // paint does not come off
        fitted.insert(car.carData->accessories.begin(), car.carData->accessories.end());
    std::vector<Entry> listed;
    auto add = [&](const std::string& key, int spare, bool isFitted) {
        const BaseInventoryItem* item = inventory.GetAccessory(key);
        if (item && item->itemType == type) listed.push_back({item, spare, isFitted});
    };
    for (auto& [key, count] : inventory.playerInventory)
        if (count > 0) add(key, count, fitted.erase(key) > 0);
    std::ranges::sort(
        listed,
        [](const std::string& a, const std::string& b) { return Culture::Current().Compare(a, b) < 0; },
        [](const Entry& entry) { return std::to_string(entry.item->Rareness()) + entry.item->key; });
    for (const std::string& key : fitted) add(key, 0, true);
    return listed;
}

void WorkshopItemList::CreateAccessoryButtons(BaseInventoryItem::ItemType type, const Car& car,
                                              const Car3DModel* model) {
    accessoryContent->DestroyChildren();
    entries = ListItems(type, car);
    for (Entry& entry : entries)
        entry.button = &CreateButton(entry, entry.isFitted || HasPlaceFor(model, *entry.item));
    Choose(nullptr);
}

AccessoryButton& WorkshopItemList::CreateButton(const Entry& entry, bool isUsable) {
    const BaseInventoryItem& item = *entry.item;
    auto& button = *accessoryButtonTemplate->Instantiate(accessoryContent.Get()).Get<AccessoryButton>();
    button.object->name = item.key;
    button.SetToAccessory(item);
    button.amountText->SetText(entry.spare == 0 ? "0" : "x" + std::to_string(entry.spare));
    button.amountText->object->SetActive(entry.spare != 1);
    auto& pressed = button.Get<MVButton>()->OnAnimateUpCompleted;
    if (isUsable) {
        pressed.Add(this,
                    [this, &item, isFitted = entry.isFitted] { (isFitted ? onTakeOff : onFit).Raise(item); });
    } else {
        button.object->Add<CanvasGroup>().SetAlpha(0.35f);
        pressed.Add(this, [&button] { TellThatItDoesNotFit(*button.object); });
    }
    return button;
}

void WorkshopItemList::Choose(const BaseInventoryItem* item) {
    for (const Entry& entry : entries) {
        bool isChosen = entry.item == item;
        Tweens::Cancel(*entry.button->object);
        Tweens::Scale(*entry.button->object, isChosen ? 1.1f : 1, 0.2f).With(Ease::Spring);
        entry.button->equippedObj->SetActive(entry.isFitted && !isChosen);
        entry.button->removeObj->SetActive(entry.isFitted && isChosen);
        if (isChosen) Get<ScrollView>()->GlideTo(*entry.button->object);
    }
}
