#include "game/data/MVPlayerInventory.h"

REGISTER_COMPONENT(MVPlayerInventory);

void MVPlayerInventory::RemoveFromPlayerInventory(const std::string& key) {
    int* amount = playerInventory.Find(key);
    if (amount && --*amount <= 0) playerInventory.erase(key);
}
