#include "game/visuals/items/InventoryItems.h"

REGISTER_ASSET(AccessoryInventoryItem, BaseInventoryItem);
REGISTER_ASSET(ColorInventoryItem, BaseInventoryItem);
REGISTER_ASSET(StickerInventoryItem, BaseInventoryItem);
REGISTER_ASSET(WheelInventoryItem, BaseInventoryItem);
