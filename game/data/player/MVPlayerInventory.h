#pragma once
#include "engine/core/OrderedMap.h"
#include "engine/scene/Component.h"
#include "game/data/cars/BaseInventoryItem.h"

// The player's items that are not on a car, and all items there are.
class MVPlayerInventory : public Component {
public:
    OrderedMap<std::string, int> playerInventory; // by item key; never 0
    // Of the player's items, in the order in which they first came.
    std::vector<BaseInventoryItem::ItemType> playerCategories;
    // Received since the workshop was last open.
    static inline std::vector<std::string> newInventory;

    std::vector<AssetPtr<BaseInventoryItem>> accessoryTemplates; // every item there is
    AssetLink<Template> colorBucketTemplate, stickerTemplate;

    // None when there is none of that key.
    const BaseInventoryItem* GetAccessory(const std::string& key) const;
    void AddToPlayerInventory(const std::string& key);
    void RemoveFromPlayerInventory(const std::string& key);
    void UpdatePlayerCategories();
    static void AddToNewInventory(const std::string& key) { newInventory.push_back(key); }

    const AssetPtr<Sprite>& GetToolboxSprite(int toolboxID) const;
    const AssetPtr<Sprite>& GetToolcabinetprite(int toolboxID) const;

    void OnCreated() override;

private:
    std::unordered_map<std::string, const BaseInventoryItem*> accessoryDictionary;
    std::vector<AssetPtr<Sprite>> toolboxSprites, toolcabinetSprites;

    SCENE_FIELDS(accessoryTemplates, toolboxSprites, toolcabinetSprites, colorBucketTemplate, stickerTemplate)
};
