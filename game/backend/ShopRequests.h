#pragma once
#include "game/backend/BackendTopic.h"
#include "game/backend/Callback.h"
#include "game/backend/ShopRecords.h"

// What the shop offers.
class ShopRequests : public BackendTopic {
public:
    using BackendTopic::BackendTopic;

    std::vector<VirtualGood> VirtualGoodsList; // the cheapest first
    std::vector<VirtualGoodDaily> VirtualGoodsDailyList;
    std::vector<VirtualGoodParts> VirtualGoodsPartsList;
    std::vector<Ptr<Bundle>> VirtualGoodBundles;
    ShopTier CurrentShopTier;
    int64_t updateShopTime = 0; // when the offers of the day end
    // When and at which driver level all this came; the shop asks anew when it is old.
    double lastShopUpdate = Never;
    int lastShopLevel = -1;

    void GetShopInventory(Callback<> onComplete = {});

private:
    static constexpr double Never = -1e9;

    void ReadInventory(const Json& data);
    void ReadBundles(const Json& items);
    void ReadGoods(const Json& goods);
};
