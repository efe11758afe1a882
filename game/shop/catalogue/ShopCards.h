#pragma once
#include "engine/scene/assets/Template.h"

class ShopButton;
class ShopButtonBundle;
struct Bundle;
struct VirtualGood;
struct VirtualGoodDaily;
struct VirtualGoodParts;

// Makes the card of each kind of offer, and fills it with all but its price.
class ShopCards : public Component {
public:
    // A pack shows the amount that it is given.
    ShopButton& CreateVirtualGoodButton(const VirtualGood& good, int packAmount, Object& section) const;
    ShopButton& CreateVirtualGoodDailyButton(const VirtualGoodDaily& deal, Object& section) const;
    ShopButton& CreateVirtualGoodPartButton(const VirtualGoodParts& parts, Object& section) const;
    ShopButton& CreateBundleButton(const Bundle& bundle, Object& parent) const;
    Object& CreateLockedBttn(int unlockLevel, Object& section, bool enableButtomPart) const;

private:
    static bool SetButtonToAccessory(ShopButton& card, const std::string& key);
    static void SetButtonToEverythingElse(ShopButton& card, const VirtualGood& good, int packAmount);
    static void SetButtonToCabinet(ShopButton& card, int id);
    static void DressBundle(ShopButtonBundle& card, const Bundle& bundle);
    const Template& GetBundleLayoutPrefab(const std::string& layoutKey) const;

    AssetPtr<Template> shopTallPrefab, shopShortPrefab, shopBundlePrefab, shopPartsPrefab, lockedPrefab;
    std::vector<AssetPtr<Template>> _bundleLayouts; // the first one stands in for an unknown key

    SCENE_FIELDS(shopTallPrefab, shopShortPrefab, shopBundlePrefab, shopPartsPrefab, lockedPrefab,
                 _bundleLayouts)
};
