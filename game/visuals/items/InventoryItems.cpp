#include "game/visuals/items/InventoryItems.h"
#include "engine/render/Mesh.h"
#include "engine/render/pictures/Texture.h"

REGISTER_ASSET(AccessoryInventoryItem, BaseInventoryItem);
REGISTER_ASSET(ColorInventoryItem, BaseInventoryItem);
REGISTER_ASSET(StickerInventoryItem, BaseInventoryItem);
REGISTER_ASSET(WheelInventoryItem, BaseInventoryItem);
