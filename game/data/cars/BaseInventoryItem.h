#pragma once
#include "engine/scene/assets/Assets.h"

class Sprite;
class Template;

// Something that cars are dressed with.
class BaseInventoryItem : public Asset {
public:
    enum class ItemType {
        NOTSET,
        BUCKETS, // a colour
        PLATES,
        STICKERS,
        ACCESSORIES,
        WHEELS,
        BUMPERS,
        HOOD,
        EXHAUSTS,
        SPOILERS,
        OTHER
    };

    std::string key; // also the backend's
    ItemType itemType = ItemType::NOTSET;
    AssetLink<Sprite> iconAdressablePath;
    int amount = 0;
    bool isTempImage = false;
    AssetLink<Template> inventoryPrefab; // what is put on the car

    // The icon comes at once when it is loaded, else later; never when there is none.
    void GetSpriteIcon(std::function<void(const AssetPtr<Sprite>&)> OnLoadIcon) const;
    void SetRareness(int rareness) { overwriteRareness = rareness; }
    int Rareness() const;
    int RaceGroup() const; // -1: none
    // Whether it takes a mount point of its own on the car.
    bool IsAccessory() const;
    // A wheel has the values of a wheel, and so on.
    virtual bool IsOfItsKind() const;
    std::string GetTooltip(int tooltipAmount) const;

private:
    static constexpr int NoRareness = -99;
    int overwriteRareness = NoRareness;

    SCENE_FIELDS(key, itemType, iconAdressablePath, amount, isTempImage, inventoryPrefab, overwriteRareness)
};
ENUM_NAMES(BaseInventoryItem::ItemType, NOTSET, BUCKETS, PLATES, STICKERS, ACCESSORIES, WHEELS, BUMPERS, HOOD,
           EXHAUSTS, SPOILERS, OTHER)
