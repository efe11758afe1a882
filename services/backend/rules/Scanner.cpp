#include "services/backend/rules/Scanner.h"
#include "engine/core/text/Culture.h"
#include "services/backend/rules/Achievements.h"
#include "services/backend/rules/Cars.h"
#include "services/backend/rules/Missions.h"
#include "services/backend/rules/Progression.h"
#include "services/backend/rules/Rewards.h"
#include <cmath>

static constexpr int FullStreak = 5;

static double ChargingMinutes(const Content& content) {
    return content.Setting("scanner_slots", "slot_charging_minutes", 15);
}

static double Total(const Json& slots) { return double(Whole(slots, "base_slots") + Whole(slots, "extra")); }

Json Scanner::Slots(const Content& content, const Json& player, int64_t now) {
    Json slots = player["scannerslots"];
    double grown = double(now - Whole(player, "scannerTime")) / 60000 / ChargingMinutes(content);
    slots["current"] = std::min(Total(slots), Real(slots, "current") + std::max(0.0, grown));
    return slots;
}

void Scanner::SetCharge(Call& call, double charge) {
    call.player["scannerslots"]["current"] = charge;
    call.player["scannerTime"] = call.now;
}

// How many days in a row, as it counts for another scan today.
static int64_t StreakBefore(const Json& player, int64_t now) {
    const Json& streak = player["scanstreak"];
    int64_t days = World::Day(now) - Whole(streak, "day", -2), count = Whole(streak, "count");
    return days == 0 || (days == 1 && count < FullStreak) ? count : 0;
}

Json Scanner::Streak(const Json& player, int64_t now) {
    return {{"current", StreakBefore(player, now)}, {"target", FullStreak}};
}

Json Scanner::GetSlots(Call& call) { return {{"data", Slots(call.Game(), call.player, call.now)}}; }

Json Scanner::Recharge(Call& call) {
    Json slots = Slots(call.Game(), call.player, call.now);
    double minutes = (Total(slots) - Real(slots, "current")) * ChargingMinutes(call.Game());
    int64_t price = int64_t(std::ceil(minutes * call.Game().Setting("monetization", "greens_pr_minute", 10)));
    Rewards::Pay(call, "greens", price, "NotEnoughGreens");
    SetCharge(call, Total(slots));
    return {
        {"data", {{"scanner_slots_object", call.player["scannerslots"]}, {"greens", call.player["greens"]}}},
        {"greensPrice", price}};
}

static const Json* FindSeenType(const Content& content, const std::string& make, const std::string& model) {
    for (const Json& seen : content.seenCars.Items())
        if (Culture::Invariant().ToLower(TextOf(seen, "make")) == Culture::Invariant().ToLower(make) &&
            Culture::Invariant().ToLower(TextOf(seen, "model")) == Culture::Invariant().ToLower(model))
            return &seen;
    return nullptr;
}

// The day's first scan goes on with the streak, and brings so much XP: more on the day that fills it.
static int64_t CountDay(Call& call) {
    int64_t today = World::Day(call.now);
    if (Whole(call.player["scanstreak"], "day") >= today) return 0;
    int64_t days = StreakBefore(call.player, call.now) + 1;
    int64_t xp = Whole(call.Game().account["xp"], days == FullStreak ? "fullScanStreak" : "firstScanOfDay");
    Progression::AddXp(call, xp);
    call.player["scanstreak"] = {{"count", days}, {"day", today}};
    return xp;
}

Json Scanner::AddCar(Call& call) {
    std::string plate = call.Text("plate"), make = call.Text("brand"), model = call.Text("model");
    if (plate.empty()) throw Refusal("NoCarFound");
    if (make.empty() || model.empty()) throw Refusal("NoCarDataFound");
    Json& plates = call.player["plates"];
    if (Holds(plates, plate)) throw Refusal("CarAlreadyAdded");
    Cars::RequirePlace(call);
    double charge = Real(Slots(call.Game(), call.player, call.now), "current");
    if (!Flag(call.player["player_debug"], "can_scan_unlimited")) --charge;
    if (charge < 0) throw Refusal("NoScannerSlotAvailable");
    const Json* seen = FindSeenType(call.Game(), make, model);
    if (!seen) throw Refusal("NoUnicarFound");

    plates.Add(plate);
    SetCharge(call, charge);
    Json car = Cars::Make(call, TextOf(*seen, "unicar"), call.data["color"].Text().value_or("000000"));
    car["Brand"] = (*seen)["make"];
    car["Model"] = (*seen)["model"];
    int64_t streak = StreakBefore(call.player, call.now);
    if (int64_t xp = CountDay(call)) car["xp"]["firstTodayXP"] = xp;
    car = Cars::Add(call, std::move(car));
    Json& entry = Cars::CatalogueEntry(call, TextOf(car, "UniqueCarKey"));
    Add(entry, "timesScanned", 1);

    Missions::CountScan(call, car, Culture::Invariant().ToLower(call.Text("color_name")));
    Achievements::Count(call, "VehicleScanned");
    call.player["social"] = {
        {"socialType", "SCAN"}, {"uni_key", car["UniqueCarKey"]}, {"timeStamp", call.now}};
    // With XP to show, the game reloads the player by itself.
    const Json& xp = std::as_const(car)["xp"];
    if (Whole(xp, "firstTodayXP") + Whole(xp, "unicarXP") == 0)
        call.world.Tell(call.playerId, "update_player");
    return {{"data",
             {{"car", car},
              {"player_driver_progression", Progression::Record(call.Game(), call.player)},
              {"scanner_slots_object", call.player["scannerslots"]},
              {"daily_car_scan_streak", {{"current", streak}, {"target", FullStreak}}},
              {"catalogue", entry}}}};
}
