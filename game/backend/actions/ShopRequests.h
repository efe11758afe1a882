#pragma once
#include "engine/core/Event.h"
#include "game/backend/BackendCall.h"
#include "game/backend/BackendTopic.h"
#include "game/backend/Callback.h"
#include "game/backend/actions/ShopRecords.h"
#include <limits>
#include <set>

// What the shop offers, and the buying of it.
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
    std::set<std::string> lastTypesToLevelUp; // of cars below the top level, for which there are parts

    void GetShopInventory(Callback<> onComplete = {}, Callback<> onError = {});
    void ForgetOffers();
    bool IsOld() const;
    bool HasDayEnded() const;
    void MarkAsOld() { lastShopUpdate = Never; }

    // None for a key that is not on offer. Those without a Ptr hold until the next offers come.
    const VirtualGood* GetVirtualGood(const std::string& shortCode) const;
    const VirtualGoodDaily* GetVirtualGoodsDaily(const std::string& key) const;
    const VirtualGoodParts* GetVirtualGoodsPart(const std::string& unikey) const;
    Ptr<Bundle> GetVirtualGoodBundle(const std::string& key) const;

    // onComplete runs only when the bundle may be bought.
    void CanBuyBundle(const std::string& bundleKey, Callback<> onComplete, OnFailed onError);
    // onComplete is told the key.
    void BuyDailyDeal(const std::string& key, Callback<const std::string&> onComplete, OnFailed onError);
    void BuyDailyParts(const std::string& uni_key, Callback<const std::string&> onComplete, OnFailed onError);
    // What it holds is taken out at once.
    void BuyVirtualGood(const std::string& shortCode, int quantity, OnFailed onError);
    Event<const ShopDelivery&> onDelivery;

private:
    static constexpr double Never = std::numeric_limits<float>::lowest();

    void ReadInventory(const Json& data);
    void ReadBundles(const Json& items);
    void ReadGoods(const Json& goods);

    BackendCall::Handler WhenNotBought(const OnFailed& onError) const;
    void ReportPrice(const Json& paid) const;
    // Takes out what the goods hold, one after the other.
    void ConsumeVirtualGood(std::vector<std::string> shortCodes, Callback<> onComplete);
    ShopDelivery TakeOut(const std::string& code, const Json& content);
    void OpenBundle(Bundle& bundle, const Json& content);
};
