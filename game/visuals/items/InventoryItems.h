#pragma once
#include "engine/core/math/Color.h"
#include "game/data/cars/BaseInventoryItem.h"

class Mesh;
class Texture;

class AccessoryInventoryItem : public BaseInventoryItem {
public:
    std::string transformPlacement; // the mount point on the car
    Vec3 offsetVector{0, 0, 0};     // from there

    bool IsOfItsKind() const override { return IsAccessory(); }

private:
    SCENE_FIELDS(transformPlacement, offsetVector)
};

class ColorInventoryItem : public BaseInventoryItem {
public:
    int colorIndex = 0; // in the palette

    bool IsOfItsKind() const override { return itemType == ItemType::BUCKETS; }

private:
    SCENE_FIELDS(colorIndex)
};

class StickerInventoryItem : public BaseInventoryItem {
public:
    std::string stickerKey; // the decal's name
    Color stickerColor;     // of a decal that has no colours of its own

    bool IsOfItsKind() const override { return itemType == ItemType::STICKERS; }

private:
    SCENE_FIELDS(stickerKey, stickerColor)
};

class WheelInventoryItem : public BaseInventoryItem {
public:
    float rim_size = 0.7f; // 0 to 1
    AssetPtr<Texture> gripPattern;
    Color wheelBaseColor, wheelGripColor;
    AssetLink<Mesh> rim;

    bool IsOfItsKind() const override { return itemType == ItemType::WHEELS; }

private:
    SCENE_FIELDS(rim_size, gripPattern, wheelBaseColor, wheelGripColor, rim)
};
