#include "game/backend/ShopRequests.h"
#include "engine/core/Clock.h"
#include "engine/core/Culture.h"
#include "engine/files/Records.h"
#include "game/backend/BackendCall.h"
#include "game/backend/BackendEvents.h"
#include "game/backend/GSPlayer.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/MVGetImage.h"
#include "game/shell/MVManagers.h"
#include <algorithm>

void ShopRequests::GetShopInventory(Callback<> onComplete) {
    backend.Send({.request = BackendEvents::list_virtual_goods(),
                  .operation = "GetShopInventory",
                  .onSuccess =
                      [=, this](auto& answer) {
                          VirtualGoodsList.clear();
                          if (answer.ScriptData().Has("data")) ReadInventory(answer.ScriptData()["data"]);
                          onComplete();
                      },
                  .onError =
                      [this](auto&) {
                          VirtualGoodsList.clear();
                          lastShopUpdate = Never;
                      }});
}

template <class T> static std::vector<T> ReadList(const Json& items) {
    std::vector<T> list;
    for (const Json& item : items.Items())
        if (auto record = Records::FromJson<T>(item)) list.push_back(std::move(*record));
    return list;
}

// A section that is missing keeps what it held, and is asked for again soon.
void ShopRequests::ReadInventory(const Json& data) {
    lastShopUpdate = Clock::RealSeconds();
    if (auto& progression = backend.myPlayer->driver_progression) lastShopLevel = progression->GetRawLevel();
    auto find = [&](const char* section, const char* name) -> const Json& {
        if (!data[section].IsNull()) return data[section];
        MVDebug::Log(std::string("Error getting ") + name, MVLogType::GS, true);
        lastShopUpdate = Never;
        return data[section];
    };
    if (const Json& deals = find("daily_deal", "daily deal"); !deals.IsNull()) {
        updateShopTime = deals["endTime"].Int64().value_or(0);
        VirtualGoodsDailyList = ReadList<VirtualGoodDaily>(deals["items"]);
    }
    if (const Json& parts = find("daily_parts", "daily parts"); !parts.IsNull())
        VirtualGoodsPartsList = ReadList<VirtualGoodParts>(parts["items"]);
    if (const Json& bundles = find("bundles", "bundles"); !bundles.IsNull()) ReadBundles(bundles["items"]);
    if (auto tier = Records::FromJson<ShopTier>(data["tier"])) CurrentShopTier = *tier;
    ReadGoods(data["virtualGoods"]);
}

void ShopRequests::ReadBundles(const Json& items) {
    VirtualGoodBundles.clear();
    auto& images = MVManagers::instance->mvGetImage;
    for (const Json& item : items.Items()) {
        auto bundle = Bundle::Read(item);
        if (!bundle) continue;
        for (const std::string& url : {bundle->url_background, bundle->url_foreground})
            if (images && !url.empty()) images->GetCachedImageFromURL(url, {});
        VirtualGoodBundles.push_back(bundle);
    }
}

void ShopRequests::ReadGoods(const Json& goods) {
    VirtualGoodsList = ReadList<VirtualGood>(goods);
    std::ranges::stable_sort(VirtualGoodsList, [](const VirtualGood& a, const VirtualGood& b) {
        auto price = [](const VirtualGood& good) {
            return std::pair(good.currencyCosts.greens, good.currencyCosts.tools);
        };
        if (price(a) != price(b)) return price(a) < price(b);
        return Culture::Current().Compare(a.shortCode, b.shortCode) < 0;
    });
}
