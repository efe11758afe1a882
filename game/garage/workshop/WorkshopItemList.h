#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/assets/Template.h"
#include "game/data/cars/BaseInventoryItem.h"

class AccessoryButton;
class Car3DModel;
struct Car;

// The items of one category: those that the player has spare, and those that are on the car.
class WorkshopItemList : public Component {
public:
    Event<const BaseInventoryItem&> onFit, onTakeOff;

    // An item for which the model has no place cannot be chosen.
    void CreateAccessoryButtons(BaseInventoryItem::ItemType type, const Car& car, const Car3DModel* model);
    // Lifts that item's button, and marks a fitted one as coming off; none puts all of them at rest.
    void Choose(const BaseInventoryItem* item);

private:
    struct Entry {
        const BaseInventoryItem* item;
        int spare = 0;
        bool isFitted = false;
        Ref<AccessoryButton> button = nullptr;
    };
    static std::vector<Entry> ListItems(BaseInventoryItem::ItemType type, const Car& car);
    AccessoryButton& CreateButton(const Entry& entry, bool isUsable);

    AssetPtr<Template> accessoryButtonTemplate;
    Ref<Object> accessoryContent;

    std::vector<Entry> entries;

    SCENE_FIELDS(accessoryButtonTemplate, accessoryContent)
};
