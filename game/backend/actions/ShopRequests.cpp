#include "game/backend/actions/ShopRequests.h"
#include "engine/core/text/Culture.h"
#include "engine/core/time/Clock.h"
#include "engine/files/Records.h"
#include "game/backend/BackendEvents.h"
#include "game/backend/MVGameSparksAnalysis.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/MVGetImage.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/core/MVManagers.h"
#include "game/data/cars/Car.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/cars/UniCar.h"
#include "game/data/player/GSPlayer.h"
#include "game/data/player/MVPlayerInventory.h"
#include <algorithm>

using Analysis = MVGameSparksAnalysis;

// Only accessories are shown as new.
static void MarkAsNew(const std::string& key) {
    if (MVManagers::instance->mvPlayerinventory->GetAccessory(key)) MVPlayerInventory::AddToNewInventory(key);
}

void ShopRequests::GetShopInventory(Callback<> onComplete, Callback<> onError) {
    // A shop without goods is asked for again when it opens.
    auto dropGoods = [this](auto&...) {
        VirtualGoodsList.clear();
        lastShopUpdate = Never;
    };
    auto onSuccess = [=, this](const BackendAnswer& answer) {
        dropGoods();
        if (const Json& data = answer.ScriptData()["data"]; data.IsObject()) ReadInventory(data);
        onComplete();
    };
    backend.Send({.request = BackendEvents::list_virtual_goods(),
                  .operation = "GetShopInventory",
                  .onThrottled = dropGoods,
                  .onSuccess = onSuccess,
                  .onError = [=](auto&) {
                      dropGoods();
                      onError();
                  }});
}

template <class T> static std::vector<T> ReadList(const Json& items) {
    std::vector<T> list;
    for (const Json& item : items.Items())
        if (auto record = Records::FromJson<T>(item)) list.push_back(std::move(*record));
    return list;
}

bool ShopRequests::HasDayEnded() const {
    return updateShopTime > 0 && backend.GetCurrentTime().ToEpoch() >= updateShopTime;
}

static std::set<std::string> TypesToLevelUp() {
    std::set<std::string> types;
    for (auto& car : MVCarHandler::playerCarlist)
        if (!car->IsScrapped() && car->CanUpgradeUp() != Car::UpgradeIssue::MAXLEVEL)
            types.insert(car->carData->unicar()->Uni_key);
    return types;
}

bool ShopRequests::IsOld() const {
    constexpr double KeptSeconds = 7200;
    auto& progression = backend.myPlayer->driver_progression;
    return Clock::RealSeconds() - lastShopUpdate > KeptSeconds || HasDayEnded() ||
           (progression && progression->GetRawLevel() != lastShopLevel) ||
           lastTypesToLevelUp != TypesToLevelUp();
}

template <class T>
static const T* FindOffer(const std::vector<T>& offers, std::string T::* member, const std::string& key) {
    auto found = std::ranges::find(offers, key, member);
    return found == offers.end() ? nullptr : &*found;
}

const VirtualGood* ShopRequests::GetVirtualGood(const std::string& shortCode) const {
    return FindOffer(VirtualGoodsList, &VirtualGood::shortCode, shortCode);
}

const VirtualGoodDaily* ShopRequests::GetVirtualGoodsDaily(const std::string& key) const {
    return FindOffer(VirtualGoodsDailyList, &VirtualGoodDaily::key, key);
}

const VirtualGoodParts* ShopRequests::GetVirtualGoodsPart(const std::string& unikey) const {
    return FindOffer(VirtualGoodsPartsList, &VirtualGoodParts::uni_key, unikey);
}

Ptr<Bundle> ShopRequests::GetVirtualGoodBundle(const std::string& key) const {
    auto found = std::ranges::find(VirtualGoodBundles, key, [](auto& bundle) { return bundle->key; });
    return found == VirtualGoodBundles.end() ? nullptr : *found;
}

void ShopRequests::ForgetOffers() {
    VirtualGoodsList.clear();
    VirtualGoodsDailyList.clear();
    VirtualGoodsPartsList.clear();
    VirtualGoodBundles.clear();
    CurrentShopTier = {};
    updateShopTime = 0;
    lastShopUpdate = Never;
    lastShopLevel = -1;
}

// A section that is missing keeps what it held, and is asked for again soon.
void ShopRequests::ReadInventory(const Json& data) {
    lastShopUpdate = Clock::RealSeconds();
    lastTypesToLevelUp = TypesToLevelUp();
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
    ReadGoods(find("virtualGoods", "virtual goods"));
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

BackendCall::Handler ShopRequests::WhenNotBought(const OnFailed& onError) const {
    return [=, this](const BackendAnswer& answer) {
        onError(answer);
        backend.playerLoad->UpdatePlayerDetails(); // what is here does not hold any more
    };
}

void ShopRequests::CanBuyBundle(const std::string& bundleKey, Callback<> onComplete, OnFailed onError) {
    backend.Send({.request = BackendEvents::can_buy_bundle(bundleKey),
                  .operation = "CanBuyBundle",
                  .onSuccess =
                      [=](auto& answer) {
                          if (answer.ScriptData().Has("canBuy"))
                              onComplete();
                          else
                              onError(answer);
                      },
                  .onError = WhenNotBought(onError),
                  .kind = BackendCall::Question});
}

void ShopRequests::ReportPrice(const Json& paid) const {
    const GSPlayer& player = *backend.myPlayer;
    if (int greens = paid["greens"].Int().value_or(0))
        Analysis::PlayerDebitCurrency(Analysis::GREENS, greens, player.greens - greens, "shop");
    if (int tools = paid["tools"].Int().value_or(0))
        Analysis::PlayerDebitCurrency(Analysis::TOOLS, tools, player.tools - tools, "shop");
}

void ShopRequests::BuyDailyDeal(const std::string& key, Callback<const std::string&> onComplete,
                                OnFailed onError) {
    backend.Send({.request = BackendEvents::buy_daily_deal(key),
                  .operation = "BuyDailyDeal",
                  .onSuccess =
                      [=, this](auto& answer) {
                          ReportPrice(answer.ScriptData());
                          onComplete(key);
                          MarkAsNew(key);
                      },
                  .onError = WhenNotBought(onError),
                  .kind = BackendCall::Wish});
}

void ShopRequests::BuyDailyParts(const std::string& uni_key, Callback<const std::string&> onComplete,
                                 OnFailed onError) {
    backend.Send({.request = BackendEvents::buy_daily_parts(uni_key),
                  .operation = "BuyDailyParts",
                  .onSuccess =
                      [=, this](auto& answer) {
                          ReportPrice(answer.ScriptData());
                          const VirtualGoodParts* offer = GetVirtualGoodsPart(uni_key);
                          if (offer && offer->amount != 0)
                              Analysis::PlayerCreditParts(
                                  uni_key, offer->amount,
                                  backend.myPlayer->GetPartsForCar(uni_key) + offer->amount, "shop");
                          onComplete(uni_key);
                      },
                  .onError = WhenNotBought(onError),
                  .kind = BackendCall::Wish});
}

void ShopRequests::BuyVirtualGood(const std::string& shortCode, int quantity, OnFailed onError) {
    BackendRequest request("BuyVirtualGoodsRequest");
    request.data = {{"shortCode", shortCode}, {"quantity", quantity}, {"currencyShortCode", "greens"}};
    auto onSuccess = [=, this](const BackendAnswer& answer) {
        if (const VirtualGood* good = GetVirtualGood(shortCode)) {
            VirtualGood::Costs costs = good->currencyCosts;
            ReportPrice({{"greens", costs.greens}, {"tools", costs.tools}});
            backend.myPlayer->greens -= costs.greens;
            backend.myPlayer->tools -= costs.tools;
        }
        Analysis::BoughtFromShop(shortCode, "VGOOD");
        std::vector<std::string> codes;
        for (const Json& item : answer["boughtItems"].Items())
            if (auto code = item["shortCode"].Text()) codes.push_back(*code);
        ConsumeVirtualGood(codes, [this] { backend.playerLoad->UpdatePlayerDetails(); });
    };
    backend.Send({.request = std::move(request),
                  .operation = "BuyVirtualGood",
                  .onSuccess = onSuccess,
                  .onError = WhenNotBought(onError),
                  .kind = BackendCall::Wish});
}

void ShopRequests::ConsumeVirtualGood(std::vector<std::string> shortCodes, Callback<> onComplete) {
    if (shortCodes.empty()) {
        onComplete();
        return;
    }
    std::string code = shortCodes.front();
    shortCodes.erase(shortCodes.begin());
    BackendRequest request("ConsumeVirtualGoodRequest");
    request.data = {{"shortCode", code}, {"quantity", 1}};
    auto onSuccess = [=, this](const BackendAnswer& answer) {
        MVDebug::Log("consume virtual good: " + code + " " + std::to_string(shortCodes.size() + 1),
                     MVLogType::GS);
        auto& held = backend.myPlayer->virtualGoods;
        if (auto good = std::ranges::find(held, code); good != held.end()) held.erase(good);
        ShopDelivery delivery = TakeOut(code, answer.ScriptData());
        onDelivery.Raise(delivery);
        ConsumeVirtualGood(shortCodes, delivery.IsToOpen() ? Callback<>() : onComplete);
    };
    backend.Send({.request = std::move(request),
                  .operation = "ConsumeVirtualGood",
                  .onSuccess = onSuccess,
                  .onError =
                      [=, this](auto&) {
                          onDelivery.Raise({.code = code, .isUnseen = true});
                          backend.playerLoad->UpdateWithCars(); // which takes it out
                      },
                  .kind = BackendCall::Wish});
}

ShopDelivery ShopRequests::TakeOut(const std::string& code, const Json& content) {
    const GSPlayer& player = *backend.myPlayer;
    ShopDelivery delivery{.code = code,
                          .greens = content["greens"].Int().value_or(0),
                          .tools = content["tools"].Int().value_or(0),
                          .slots = content["slots"].Int().value_or(0),
                          .isItem = content.Has("new_accessory"),
                          .toolbox = Records::FromJson<Toolbox>(content["toolbox"]),
                          .bundle = Bundle::Read(content["bundle"])};
    for (auto [kind, amount, held] : {std::tuple(Analysis::GREENS, delivery.greens, player.greens),
                                      {Analysis::TOOLS, delivery.tools, player.tools},
                                      {Analysis::PARKINGSPOTS, delivery.slots, player.slots}})
        if (amount != 0) Analysis::PlayerCreditCurrency(kind, amount, held + amount, "shop");
    if (delivery.isItem) MarkAsNew(code);
    if (delivery.toolbox) Analysis::CreditPlayerToolbox(*delivery.toolbox, "shop");
    if (delivery.bundle) OpenBundle(*delivery.bundle, content["bundle"]);
    return delivery;
}

void ShopRequests::OpenBundle(Bundle& bundle, const Json& content) {
    const GSPlayer& player = *backend.myPlayer;
    if (bundle.greens != 0)
        Analysis::PlayerCreditCurrency(Analysis::GREENS, bundle.greens, player.greens + bundle.greens,
                                       "shop");
    if (bundle.tools != 0)
        Analysis::PlayerCreditCurrency(Analysis::TOOLS, bundle.tools, player.tools + bundle.tools, "shop");
    for (const Json& cabinet : content["tool_cabinets_values"].Items())
        if (auto toolbox = Records::FromJson<Toolbox>(cabinet)) {
            Analysis::CreditPlayerToolbox(*toolbox, "shop");
            bundle.tool_cabinet_values.push_back(toolbox);
        }
    for (const Json& unicar : content["unicars_values"].Items())
        if (auto car = Car::GetCarFromGSData(unicar)) bundle.unicars_values.push_back(car);
    if (!bundle.unicars_values.empty()) backend.playerLoad->FallBehind(); // the shop may be closed by now
}
