#include "game/data/player/MVPlayerInventory.h"
#include "engine/core/Log.h"
#include "engine/render/pictures/Sprite.h"
#include <algorithm>

REGISTER_COMPONENT(MVPlayerInventory);

void MVPlayerInventory::OnCreated() {
    for (auto& item : accessoryTemplates) {
        if (!item || item->key.empty()) continue;
        if (item->IsOfItsKind())
            accessoryDictionary.emplace(item->key, item.Get());
        else
            Log::Failure("The item " + item->key + " is not what its type says");
    }
}

const BaseInventoryItem* MVPlayerInventory::GetAccessory(const std::string& key) const {
    auto found = accessoryDictionary.find(key);
    return found == accessoryDictionary.end() ? nullptr : found->second;
}

void MVPlayerInventory::AddToPlayerInventory(const std::string& key) {
    ++playerInventory[key];
    UpdatePlayerCategories();
}

void MVPlayerInventory::RemoveFromPlayerInventory(const std::string& key) {
    int* amount = playerInventory.Find(key);
    if (amount && --*amount <= 0) playerInventory.erase(key);
    UpdatePlayerCategories();
}

void MVPlayerInventory::UpdatePlayerCategories() {
    playerCategories.clear();
    for (auto& [key, amount] : playerInventory) {
        const BaseInventoryItem* item = GetAccessory(key);
        if (item && std::ranges::find(playerCategories, item->itemType) == playerCategories.end())
            playerCategories.push_back(item->itemType);
    }
}

const AssetPtr<Sprite>& MVPlayerInventory::GetToolboxSprite(int toolboxID) const {
    return toolboxSprites.at(size_t(toolboxID) % toolboxSprites.size());
}

const AssetPtr<Sprite>& MVPlayerInventory::GetToolcabinetprite(int toolboxID) const {
    return toolcabinetSprites.at(size_t(toolboxID) % toolcabinetSprites.size());
}
