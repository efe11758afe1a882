#pragma once
#include "engine/core/OrderedMap.h"
#include "engine/scene/Component.h"

// The player's items that are not on a car.
class MVPlayerInventory : public Component {
public:
    OrderedMap<std::string, int> playerInventory; // by item key; never 0
    // Received since the workshop was last open.
    static inline std::vector<std::string> newInventory;

    void AddToPlayerInventory(const std::string& key) { ++playerInventory[key]; }
    void RemoveFromPlayerInventory(const std::string& key);
    static void AddToNewInventory(const std::string& key) { newInventory.push_back(key); }
};
