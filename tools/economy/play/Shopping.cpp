#include "tools/economy/play/Chores.h"

// Enough for a place in the garage is never spent here.
static bool CanSpare(const Session& session, int64_t greens) {
    return double(session.Count("greens") - greens) >=
           session.content.Setting("monetization", "workshop_slot");
}

static bool BuyIfSpare(Session& session, const std::string& shortCode) {
    const Json& good = *FindBy(session.content.shop["goods"], "shortCode", shortCode);
    if (!CanSpare(session, Whole(good["cost"], "greens"))) return false;
    if (good["content"].Has("bundle")) Chores::MakeRoom(session);
    session.Buy(shortCode);
    return true;
}

// Tools are saved for missing types that the workshop will soon build. What is left over goes to a car that
// lacks parts for its next level.
static bool ArePartsWanted(const Session& session, const Json& offer) {
    constexpr int64_t Savings = 1300, Soon = 30; // places of the catalogue
    std::string type = TextOf(offer, "uni_key");
    int64_t parts = Whole(session.Account()["parts_wallet"], type);
    int64_t toolsLeft = session.Count("tools") - Whole(offer, "tools");
    if (const Json* car = FindBy(session.Account()["cars"], "UniqueCarKey", type))
        return toolsLeft >= Savings && !Chores::IsAtTopLevel(session, *car) &&
               parts < Whole((*car)["upgrade_2"], "parts_cost");
    return toolsLeft >= 0 && double(parts) < session.content.Setting("race", "build_car_cost") &&
           Whole(*session.content.FindUnicar(type), "Index") < session.Count("workshop_unlocks") + Soon;
}

// Nobody changes one currency for the other here, so that what piles up is seen.
void Chores::Shop(Session& session, const Temper& temper) {
    if (temper.watchesVideos) session.WatchVideo("shop_toolbox");
    const Json offers = session.Send("list_virtual_goods")["data"];
    auto isBought = [&](const Json& key) { return Holds(session.Account()["daily_deals_bought"], key); };
    for (const Json& parts : offers["daily_parts"]["items"].Items())
        if (!isBought(parts["uni_key"]) && ArePartsWanted(session, parts))
            session.Do("buys", "buy_daily_parts", {{"uni_key", parts["uni_key"]}});
    if (!Holds(session.Account()["bundles_bought"], "bundle_starter") &&
        !BuyIfSpare(session, "bundle_starter"))
        return;
    const Json& deal = offers["daily_deal"]["items"][0];
    if (!isBought(deal["key"]) && !session.Account()["inventory"].Has(TextOf(deal, "key")) &&
        CanSpare(session, Whole(deal, "greens")))
        session.Do("buys", "buy_daily_deal", {{"key", deal["key"]}});
    BuyIfSpare(session, "toolcabinet_2");
}
