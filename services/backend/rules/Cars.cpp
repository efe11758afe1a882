#include "services/backend/rules/Cars.h"
#include "engine/core/text/Utf8.h"
#include "services/backend/rules/Achievements.h"
#include "services/backend/rules/Onboarding.h"
#include "services/backend/rules/Progression.h"
#include "services/backend/rules/Rewards.h"
#include "services/backend/rules/people/Names.h"
#include "services/backend/rules/racing/Races.h"
#include <algorithm>
#include <cmath>

// What the next level costs, and what a scrapped car gives back: half of what was paid.
static Json UpgradeRecord(int64_t level) {
    constexpr int64_t Tools = 50, Parts = 10; // for each level that the car has
    int64_t stepsPaid = level * (level - 1) / 2;
    return {{"current_level", level},
            {"tools_cost", Tools * level},
            {"parts_cost", Parts * level},
            {"tools_on_scrap", std::max<int64_t>(10, Tools * stepsPaid / 2)},
            {"parts_on_scrap", std::max<int64_t>(2, Parts * stepsPaid / 2)}};
}

// Each point adds the value of the first entry that the stat has not passed yet.
static double Scaled(double stat, const Json& scaling, int64_t points) {
    for (; points > 0; --points)
        for (const Json& entry : scaling.Items())
            if (Real(entry, "Stat") >= stat) {
                stat += Real(entry, "Value");
                break;
            }
    return stat;
}

double Cars::TopSpeed(const Content& content, const Json& car) {
    const Json& scaling = content.performance["data"]["StatScaling"]["TopSpeedScaling"];
    return Scaled(Real(car, "MaxSpeed"), scaling, Whole(car["stats"], "TOP_SPEED"));
}

static Json Performance(const Content& content, const Json& car, const Json& unicar) {
    const Json& settings = content.performance["data"];
    const Json& scaling = settings["StatScaling"];
    const Json& points = car["stats"];
    double speed = Cars::TopSpeed(content, car);
    double acceleration =
        Scaled(Real(car, "Acceleration"), scaling["AccelerationScaling"], Whole(points, "ACCELERATION"));
    double handling = Scaled(Real(unicar, "Handling"), scaling["HandlingScaling"], Whole(points, "HANDLING"));
    double score = (speed / 500 + acceleration / 400 + handling / 561) / 3 * 100;
    int rank = -1;
    for (const Json& limit : settings["Ranking"]["RanksLowerLimits"].Items())
        rank += score >= *limit.Number();
    return {{"score", score}, {"rank", rank}};
}

static Json MakeCar(const Content& content, const Json& unicar, const std::string& color,
                    const std::string& id) {
    double weight = Real(unicar, "PerformanceWeight");
    Json car{{"_id", AsId(id)},
             {"UniqueCarKey", unicar["Uni_key"]},
             {"Brand", ""},
             {"Model", ""},
             {"Variant", ""},
             {"MaxSpeed", unicar["PerformanceMaxspeed"]},
             {"Acceleration", weight > 0 ? Real(unicar, "PerformanceEngineeffect") / weight * 1000 : 0.0},
             {"color", color},
             {"custom_plate", ""},
             {"accessories", Json::MakeList()},
             {"iteration", 0},
             {"upgrade_2", UpgradeRecord(1)},
             {"stats", {{"HANDLING", 0}, {"ACCELERATION", 0}, {"TOP_SPEED", 0}}},
             {"EnginePoweredBy", ""},
             {"inserted_at", 0},
             {"is_scraped", 0},
             {"free_in_garage", false},
             {"onboarding", false},
             {"nickname", ""},
             {"bought_race_id", ""},
             {"xp", {{"firstTodayXP", 0}, {"unicarXP", 0}}},
             {"history",
              {{"km_driven", 0.0},
               {"races_driven", 0},
               {"unique_races_driven", 0},
               {"quickRaceWins", 0},
               {"quick_races_driven", 0},
               {"pos0", 0},
               {"pos1", 0},
               {"pos2", 0}}}};
    car["performance"] = Performance(content, car, unicar);
    return car;
}

Json Cars::Make(Call& call, const std::string& unicar, const std::string& color) {
    const Json* type = call.Game().FindUnicar(unicar);
    if (!type) throw Refusal("UnknownCarType", unicar);
    Json car = MakeCar(call.Game(), *type, color, call.NewId());
    car["inserted_at"] = call.now;
    return car;
}

Json Cars::Describe(const Content& content, const Json& description, const std::string& id) {
    const Json* type = content.FindUnicar(TextOf(description, "unicar"));
    Json car = MakeCar(content, type ? *type : content.unicars["data"][0], TextOf(description, "color"), id);
    int64_t level = Whole(description, "level", 1);
    car["upgrade_2"] = UpgradeRecord(level);
    car["historyTotalAmount"] = level; // scans by its owner, who needed their parts
    if (description.Has("accessories")) car["accessories"] = description["accessories"];
    for (auto& [figure, value] : description["history"].Members()) car["history"][figure] = value;
    car["nickname"] = TextOf(description, "nickname");
    car["favTime"] = 0;
    return car;
}

int64_t Cars::Places(const Content& content, const Json& player) {
    return int64_t(content.Setting("car_settings", "max_cars_in_garage", 10)) + Whole(player, "slots") +
           Whole(player, "garage_slots");
}

int64_t Cars::PlacesTaken(const Json& player) {
    return std::ranges::count_if(player["cars"].Items(),
                                 [](const Json& car) { return !Flag(car, "free_in_garage"); });
}

void Cars::RequirePlace(Call& call, int64_t cars) {
    if (PlacesTaken(call.player) + cars > Places(call.Game(), call.player)) throw Refusal("GarageIsFull");
}

Json& Cars::CatalogueEntry(Call& call, const std::string& unicar) {
    Json& catalogue = call.player["catalogue"];
    if (Json* entry = FindBy(catalogue, "uni_key", unicar)) return *entry;
    catalogue.Add({{"uni_key", unicar},
                   {"timesScanned", 0},
                   {"seen", false},
                   {"owned", false},
                   {"firstSeen", call.now}});
    return catalogue.EditItems().back();
}

Json Cars::Add(Call& call, Json car) {
    std::string unicar = TextOf(car, "UniqueCarKey");
    Json& entry = CatalogueEntry(call, unicar);
    if (!Flag(entry, "owned") && !Flag(car, "onboarding")) {
        int64_t xp = Whole(call.Game().account["xp"], "newCarTypePerRarity") *
                     Whole(call.Game().UnicarOf(car), "Rarity");
        car["xp"]["unicarXP"] = xp;
        Progression::AddXp(call, xp);
    }
    entry["owned"] = true;
    entry["seen"] = true;
    ::Add(call.player["stats"], "cars_total", 1);
    call.player["cars"].Add(car);
    Achievements::Reach(call, "VehiclesInGarage", double(call.player["cars"].Size()));
    return car;
}

Json& Cars::Find(Call& call, const std::string& id) {
    if (Json* car = FindBy(call.player["cars"], "_id", AsId(id))) return *car;
    throw Refusal("UnknownCar", "This car is not in your garage.");
}

bool Cars::MeetsRequirements(const Json& race, const Json& unicar) {
    auto allows = [&](const char* wanted, const char* excluded, const Json& value) {
        return (race[wanted].Size() == 0 || Holds(race[wanted], value)) && !Holds(race[excluded], value);
    };
    const Json& tags = unicar["Secondary_tags"];
    return allows("unikey", "excl_unikey", unicar["Uni_key"]) &&
           allows("prime_tag", "excl_prime_tag", unicar["Primary_tag"]) &&
           std::ranges::all_of(race["secondary_tag"].Items(),
                               [&](const Json& tag) { return Holds(tags, tag); }) &&
           std::ranges::none_of(race["excl_secon_tags"].Items(),
                                [&](const Json& tag) { return Holds(tags, tag); });
}

static bool IsAtTopLevel(const Call& call, const Json& car) {
    return Whole(car["upgrade_2"], "current_level") >=
           int64_t(call.Game().Setting("car_settings", "max_car_level", 10));
}

bool Cars::ArePartsOfUse(const Call& call, const std::string& unicar) {
    const Json& player = call.player;
    for (const Json& car : player["cars"].Items())
        if (TextOf(car, "UniqueCarKey") == unicar && !IsAtTopLevel(call, car)) return true;
    const Json* entry = FindBy(player["catalogue"], "uni_key", unicar);
    return !entry || !Flag(*entry, "owned"); // only a type that was never owned can be built
}

bool Cars::IsOnCooldown(const Json& car, int64_t now) { return Whole(car, "cooldown") > now; }

void Cars::StartCooldown(Call& call, Json& car) {
    if (!IsOnCooldown(car, call.now))
        car["cooldown"] =
            call.now + int64_t(call.Game().Setting("car_settings", "car_cooldown_minutes", 10) * 60000);
}

Json Cars::Drive(Call& call, Json& car, double kilometres, int64_t parts) {
    Rewards::AddParts(call, TextOf(car, "UniqueCarKey"), parts);
    Json& history = car["history"];
    history["km_driven"] = Real(history, "km_driven") + kilometres;
    Achievements::Count(call, "DistanceDriven", kilometres);
    StartCooldown(call, car);
    return car;
}

Json Cars::GetCars(Call& call) {
    const Json& player = call.player;
    // The lobby waits for a list that is not empty.
    if (player["cars"].Size() == 0 && Onboarding::HasChosenCar(player))
        Add(call, Onboarding::MakeCar(call, 0));
    return {{"data", player["cars"]}, {"catalogue", {{"data", player["catalogue"]}}}};
}

Json Cars::GetCatalogue(Call& call) { return {{"data", call.player["catalogue"]}}; }

Json Cars::SawCar(Call& call) {
    std::string unicar = call.Text("uni_key");
    if (!call.Game().FindUnicar(unicar)) throw Refusal("UnknownCarType", unicar);
    Json& entry = CatalogueEntry(call, unicar);
    bool wasSeen = Flag(entry, "seen");
    entry["seen"] = true;
    return {{"wasNew", !wasSeen}, {"data", entry}};
}

static std::string ColorOf(const Call& call) {
    std::string color = call.Text("color");
    if (color.size() != 6 || !std::ranges::all_of(color, [](unsigned char c) { return std::isxdigit(c); }))
        throw Refusal("InvalidRequest", "color");
    return color;
}

Json Cars::BuyUnicar(Call& call) {
    std::string unicar = call.Text("unikey");
    Json car = Make(call, unicar, ColorOf(call));
    RequirePlace(call);
    int64_t cost = int64_t(call.Game().Setting("race", "build_car_cost", 1000));
    Json& wallet = call.player["parts_wallet"];
    if (Whole(wallet, unicar) < cost) throw Refusal("NotEnoughParts");
    ::Add(wallet, unicar, -cost);
    car = Add(call, std::move(car));
    Achievements::Count(call, "VehicleBuild");
    return {{"data",
             {{"car", std::move(car)},
              {"newPartsAmount", Whole(call.player["parts_wallet"], unicar)},
              {"catalogue", CatalogueEntry(call, unicar)}}}};
}

Json Cars::CanBuyRequiredCar(Call& call) {
    return {{"canBuy", Races::CanBuyCar(call, Races::Find(call.world, call.Text("race_id")))}};
}

Json Cars::BuyRequiredCar(Call& call) {
    std::string unicar = call.Text("unikey"), raceId = call.Text("race_id");
    int64_t slots = call.Whole("buy_slot");
    Json car = Make(call, unicar, ColorOf(call));
    if (slots < 0 || slots > 100) throw Refusal("InvalidRequest", "buy_slot");
    if (!MeetsRequirements(Races::Find(call.world, raceId), call.Game().UnicarOf(car)))
        throw Refusal("CarNotAllowed");
    int64_t price = int64_t(call.Game().Setting("monetization", "buy_car", 8000) +
                            call.Game().Setting("monetization", "workshop_slot", 100) * double(slots));
    Rewards::Pay(call, "greens", price, "NotEnoughGreens");
    ::Add(call.player, "slots", slots);
    RequirePlace(call);
    car["bought_race_id"] = raceId;
    car = Add(call, std::move(car));
    return {{"data",
             {{"car", std::move(car)},
              {"newGreensAmount", Whole(call.player, "greens")},
              {"catalogue", CatalogueEntry(call, unicar)}}}};
}

Json Cars::SetFavorite(Call& call) {
    constexpr int Most = 10; // the lobby shows no more
    Json& car = Find(call, call.Text("car_id"));
    if (call.Whole("is_favorite") == 0) {
        car.Remove("favTime");
    } else if (!car.Has("favTime")) {
        auto isFavorite = [](const Json& other) { return other.Has("favTime"); };
        if (std::ranges::count_if(call.player["cars"].Items(), isFavorite) >= Most)
            throw Refusal("TooManyFavorites");
        car["favTime"] = call.now;
    }
    return {};
}

Json Cars::SetNickname(Call& call) {
    Json& car = Find(call, call.Text("car_id"));
    std::string nickname = call.Text("nickname");
    if (!nickname.empty() && !car.Has("was_named")) { // each car counts once
        car["was_named"] = true;
        Achievements::Count(call, "VehicleNicknamed");
    }
    car["nickname"] = nickname;
    Achievements::Tell(call);
    return {};
}

Json Cars::SetPlate(Call& call) {
    Json& car = Find(call, call.Text("car_id"));
    std::string plate = call.Text("plate");
    if (Utf8::Length(plate) > 8) throw Refusal("PlateTooLong");
    if (Names::IsRude(call.Game(), plate)) throw Refusal("Profanity");
    if (!Rewards::TakeItem(call, "plate_custom")) throw Refusal("NoPlateLeft");
    car["custom_plate"] = plate;
    ::Add(car, "iteration", 1);
    return {};
}

static bool IsColor(const std::string& accessory) { return accessory.find("color_") != std::string::npos; }

Json Cars::AddAccessory(Call& call) {
    Json& car = Find(call, call.Text("car_id"));
    std::string accessory = call.Text("accessory");
    if (!Rewards::TakeItem(call, accessory)) throw Refusal("NoSuchItem");
    car["accessories"].Add(accessory);
    ::Add(car, "iteration", 1);
    Achievements::Count(call, "VehicleCustomized");
    Achievements::Tell(call);
    return {{"data", car}};
}

Json Cars::RemoveAccessory(Call& call) {
    Json& car = Find(call, call.Text("car_id"));
    std::string accessory = call.Text("accessory");
    if (!RemoveFirst(car["accessories"], accessory)) throw Refusal("NoSuchItem");
    if (!IsColor(accessory)) Rewards::AddItem(call, accessory); // paint is used up
    ::Add(car, "iteration", 1);
    return {{"data", car}};
}

Json Cars::BuySlots(Call& call) {
    int64_t amount = call.Whole("amount");
    if (amount < 1 || amount > 100) throw Refusal("InvalidRequest", "amount");
    int64_t price = int64_t(call.Game().Setting("monetization", "workshop_slot", 100)) * amount;
    Rewards::Pay(call, "greens", price, "NotEnoughGreens");
    ::Add(call.player, "slots", amount);
    return {{"greensPrice", price}};
}

Json Cars::RemoveCooldown(Call& call) {
    Json& car = Find(call, call.Text("car_id"));
    double minutes = double(std::max<int64_t>(0, Whole(car, "cooldown") - call.now)) / 60000;
    int64_t price = int64_t(std::ceil(minutes * call.Game().Setting("monetization", "greens_pr_minute", 10)));
    Rewards::Pay(call, "greens", price, "NotEnoughPower");
    car["cooldown"] = 0;
    Achievements::Count(call, "VehicleCooldownRemoved");
    return {{"greensPrice", price}};
}

Json Cars::Scrap(Call& call) {
    std::string id = call.Text("car_id");
    Json car = Find(call, id);
    if (call.player["cars"].Size() < 2) throw Refusal("LastCar");
    Json returned = Json::MakeList();
    for (const Json& accessory : std::as_const(car)["accessories"].Items())
        if (!IsColor(*accessory.Text())) {
            Rewards::AddItem(call, *accessory.Text());
            returned.Add(accessory);
        }
    ::Add(call.player, "tools", Whole(car["upgrade_2"], "tools_on_scrap"));
    Rewards::AddParts(call, TextOf(car, "UniqueCarKey"), Whole(car["upgrade_2"], "parts_on_scrap"));
    RemoveFirst(call.player["cars"], car);
    // A prize that took no place hands that on, so that every car that goes makes room.
    if (Flag(car, "free_in_garage"))
        if (Json* other = FindBy(call.player["cars"], "free_in_garage", false))
            (*other)["free_in_garage"] = true;
    ::Add(call.player["stats"], "cars_scraped", 1);
    Achievements::Count(call, "VehicleScraped");
    return {{"accessories", std::move(returned)}};
}

Json Cars::Upgrade(Call& call) {
    Json& car = Find(call, call.Text("car_id"));
    std::string unicar = TextOf(car, "UniqueCarKey");
    const Json& added = call.data["stats"];
    int64_t points = 0;
    for (const char* stat : {"HANDLING", "TOP_SPEED", "ACCELERATION"}) {
        std::optional<int64_t> amount = added[stat].Int64();
        if (!amount || *amount < 0 || *amount > 3) throw Refusal("InvalidRequest", "stats");
        points += *amount;
        ::Add(car["stats"], stat, *amount);
    }
    if (points != 3) throw Refusal("InvalidRequest", "stats");

    if (IsAtTopLevel(call, car)) throw Refusal("MaxLevel");
    int64_t parts = Whole(car["upgrade_2"], "parts_cost");
    if (Whole(call.player["parts_wallet"], unicar) < parts) throw Refusal("NotEnoughParts");
    Rewards::AddParts(call, unicar, -parts);
    Rewards::Pay(call, "tools", Whole(car["upgrade_2"], "tools_cost"), "NotEnoughTools");
    car["upgrade_2"] = UpgradeRecord(Whole(car["upgrade_2"], "current_level") + 1);
    car["performance"] = Performance(call.Game(), car, call.Game().UnicarOf(car));
    Achievements::Count(call, "VehicleUpgraded");
    return {{"data", {{"upgrade_2", car["upgrade_2"]}}}};
}
