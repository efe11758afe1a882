#include "services/backend/rules/Shop.h"
#include "services/backend/rules/Cars.h"
#include "services/backend/rules/Progression.h"
#include "services/backend/rules/Rewards.h"

static size_t OpenOffers(const Call& call, const std::string& kind) {
    const Json& limits = call.Game().settings["settings_backend"]["DailyDeals"];
    int64_t level = Progression::LevelOf(call.Game(), Whole(call.player, "xp"));
    size_t open = 0;
    while (open < 3 &&
           level >= Whole(limits, "DailyDeal" + kind + "UnlockLevelSlot" + std::to_string(open + 1)))
        ++open;
    return open;
}

// Anew for each player and day. The first ones are on offer, so a level-up adds one and changes none.
static std::vector<const Json*> ShuffleForToday(const Call& call, std::vector<const Json*> candidates) {
    SeededRandom random(int64_t(StableHash(call.playerId)) << 32 | World::Day(call.now));
    std::vector<const Json*> shuffled;
    while (!candidates.empty()) {
        auto place = candidates.begin() + random.Next(int(candidates.size()));
        shuffled.push_back(*place);
        candidates.erase(place);
    }
    return shuffled;
}

static Json DailyDeals(const Call& call) {
    std::vector<const Json*> candidates;
    for (const Json& accessory : call.Game().accessories["data"].Items())
        if (Rewards::IsUnlocked(call, accessory) &&
            !FindBy(call.Game().shop["goods"], "shortCode", accessory["Key"]))
            candidates.push_back(&accessory);
    Json deals = Json::MakeList();
    for (const Json* accessory : ShuffleForToday(call, std::move(candidates))) {
        if (deals.Size() == OpenOffers(call, "Accessory")) break;
        deals.Add({{"key", (*accessory)["Key"]},
                   {"greens",
                    Whole(call.Game().shop["dailyDeals"], "greensPerRarity") * Whole(*accessory, "Rarity")},
                   {"tools", -1}});
    }
    return deals;
}

static Json DailyParts(const Call& call) {
    const Json& plan = call.Game().shop["dailyParts"];
    std::vector<const Json*> candidates;
    for (const Json& unicar : call.Game().unicars["data"].Items()) candidates.push_back(&unicar);
    Json offers = Json::MakeList();
    for (const Json* unicar : ShuffleForToday(call, std::move(candidates))) {
        if (offers.Size() == OpenOffers(call, "Part")) break;
        if (Cars::ArePartsOfUse(call, TextOf(*unicar, "Uni_key")))
            offers.Add({{"uni_key", (*unicar)["Uni_key"]},
                        {"amount", plan["amount"]},
                        {"greens", -1},
                        {"tools", Whole(plan, "toolsPerRarity") * Whole(*unicar, "Rarity")}});
    }
    return offers;
}

static Json ListedBundle(const Call& call, const Json& bundle) {
    Json listed = bundle;
    listed["start_time"] = Whole(call.player, "created") / 1000;
    listed["end_time"] = Whole(call.player, "created") / 1000 + 3153600000; // never, for all that matters
    for (const char* text : {"use_time", "url_background", "url_foreground", "bundle_type"})
        if (!listed.Has(text)) listed[text] = "";
    if (!listed.Has("price")) listed["price"] = -1;
    return listed;
}

Json Shop::ListGoods(Call& call) {
    Json bundles = Json::MakeList(), goods = Json::MakeList();
    for (const Json& bundle : call.Game().shop["bundles"].Items()) bundles.Add(ListedBundle(call, bundle));
    for (const Json& good : call.Game().shop["goods"].Items())
        goods.Add({{"shortCode", good["shortCode"]},
                   {"type", "VGOOD"},
                   {"tags", good["tags"]},
                   {"currencyCosts", good["cost"]},
                   {"displayName", good["shortCode"]}});
    Json deals{{"endTime", (World::Day(call.now) + 1) * DayLength}, {"items", DailyDeals(call)}},
        parts{{"items", DailyParts(call)}};
    // Old cards go only when the tier is another one.
    int64_t tier = StableHash(deals.ToText() + parts.ToText()) >> 1;
    return {{"data",
             {{"daily_deal", std::move(deals)},
              {"daily_parts", std::move(parts)},
              {"bundles", {{"items", std::move(bundles)}}},
              {"tier", {{"index", tier}}},
              {"virtualGoods", std::move(goods)}}}};
}

static void RequireBundle(Call& call, const std::string& key) {
    const Json* bundle = FindBy(call.Game().shop["bundles"], "key", key);
    if (!bundle) throw Refusal("UnknownBundle");
    if (Holds(call.player["bundles_bought"], key)) throw Refusal("AlreadyBought");
    Cars::RequirePlace(call, int64_t((*bundle)["unicars"].Size() + (*bundle)["specific_unicars"].Size()));
}

Json Shop::CanBuyBundle(Call& call) {
    RequireBundle(call, call.Text("bundle_key"));
    return {{"canBuy", true}};
}

// Pays for an offer of today and marks it as bought.
static Json BuyOffer(Call& call, const Json& offers, const char* keyName, const std::string& key) {
    const Json* offer = FindBy(offers, keyName, key);
    if (!offer) throw Refusal("NotOfferedToday");
    Json& bought = call.player["daily_deals_bought"];
    if (Holds(bought, key)) throw Refusal("AlreadyBought");
    bought.Add(key);
    int64_t greens = std::max<int64_t>(0, Whole(*offer, "greens")),
            tools = std::max<int64_t>(0, Whole(*offer, "tools"));
    Rewards::Pay(call, "greens", greens, "NotEnoughGreens");
    Rewards::Pay(call, "tools", tools, "NotEnoughTools");
    return {{"greens", greens}, {"tools", tools}};
}

Json Shop::BuyDailyDeal(Call& call) {
    std::string key = call.Text("key");
    Json paid = BuyOffer(call, DailyDeals(call), "key", key);
    Rewards::Grant(call, {{"accessoryKey", key}});
    return paid;
}

Json Shop::BuyDailyParts(Call& call) {
    std::string key = call.Text("uni_key");
    Json paid = BuyOffer(call, DailyParts(call), "uni_key", key);
    Rewards::AddParts(call, key, Whole(call.Game().shop["dailyParts"], "amount"));
    return paid;
}

Json Shop::BuyGood(Call& call) {
    std::string code = call.Text("shortCode");
    const Json* good = FindBy(call.Game().shop["goods"], "shortCode", code);
    if (!good || call.Whole("quantity") != 1) throw Refusal("UnknownGood");
    if ((*good)["content"].Has("bundle")) {
        RequireBundle(call, code);
        call.player["bundles_bought"].Add(code);
    }
    Rewards::Pay(call, "greens", Whole((*good)["cost"], "greens"), "NotEnoughGreens");
    Rewards::Pay(call, "tools", Whole((*good)["cost"], "tools"), "NotEnoughTools");
    Add(call.player["virtualGoods"], code, 1);
    return {{"boughtItems", Json::List{Json{{"shortCode", code}, {"quantity", 1}}}}};
}

static Json OpenBundle(Call& call, const Json& bundle) {
    Json opened = ListedBundle(call, bundle);
    Rewards::Grant(call, {{"greens", bundle["greens"]}, {"tools", bundle["tools"]}});
    for (const Json& item : bundle["items"].Items()) Rewards::Grant(call, {{"accessoryKey", item}});
    for (const Json& parts : bundle["parts"].Items())
        for (auto& [unicar, amount] : parts.Members()) Rewards::AddParts(call, unicar, *amount.Int64());
    opened["tool_cabinets_values"] = Json::MakeList();
    for (const Json& cabinet : bundle["tool_cabinets"].Items())
        opened["tool_cabinets_values"].Add(Rewards::OpenCabinet(call, *cabinet.Int64()));
    opened["unicars_values"] = Json::MakeList();
    for (const Json& unicar : bundle["unicars"].Items())
        opened["unicars_values"].Add(Cars::Add(call, Cars::Make(call, *unicar.Text(), "")));
    for (const Json& wanted : bundle["specific_unicars"].Items()) {
        Json car = Cars::Make(call, TextOf(wanted, "UniqueCarKey"), "");
        for (auto& [key, value] : wanted.Members()) car[key] = value;
        opened["unicars_values"].Add(Cars::Add(call, std::move(car)));
    }
    return opened;
}

static Json Consume(Call& call, const std::string& code) {
    const Json* good = FindBy(call.Game().shop["goods"], "shortCode", code);
    if (!good) return Json::MakeObject(); // held since before it went off the shelves
    const Json& content = (*good)["content"];
    if (std::optional<int64_t> cabinet = content["toolCabinet"].Int64())
        return {{"toolbox", Rewards::OpenCabinet(call, *cabinet)}};
    if (content.Has("accessory")) {
        Rewards::Grant(call, {{"accessoryKey", content["accessory"]}});
        return {{"new_accessory", content["accessory"]}};
    }
    if (const Json* bundle = FindBy(call.Game().shop["bundles"], "key", content["bundle"]))
        return {{"bundle", OpenBundle(call, *bundle)}};
    for (auto& [currency, amount] : content.Members()) Add(call.player, currency, *amount.Int64());
    return content;
}

Json Shop::ConsumeGood(Call& call) {
    std::string code = call.Text("shortCode");
    Json& goods = call.player["virtualGoods"];
    if (Whole(goods, code) < 1) throw Refusal("GoodNotHeld");
    Add(goods, code, -1);
    if (Whole(goods, code) == 0) goods.Remove(code);
    return Consume(call, code);
}

void Shop::ConsumeAll(Call& call) {
    Json goods = std::exchange(call.player["virtualGoods"], Json::MakeObject());
    for (auto& [code, amount] : goods.Members())
        for (int64_t i = Whole(goods, code); i > 0; --i) Consume(call, code);
}
