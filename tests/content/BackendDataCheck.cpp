#include "tests/content/BackendDataCheck.h"
#include "services/backend/Values.h"
#include "services/backend/rules/Cars.h"
#include <algorithm>
#include <regex>

// As a player reads it from the tags or the names that the race shows, and those on the car's page.
static bool SeemsToFit(const Json& car, const Json& needs) {
    auto shows = [&](const char* key) {
        return std::ranges::any_of(needs[key].Items(), [&](const Json& tag) {
            return tag == car["Primary_tag"] || Holds(car["Secondary_tags"], tag);
        });
    };
    bool asksForTags = needs["prime_tag"].Size() + needs["secondary_tag"].Size() > 0;
    return (!asksForTags || shows("prime_tag") || shows("secondary_tag")) && !shows("excl_prime_tag") &&
           !shows("excl_secon_tags") && !Holds(needs["excl_unikey"], car["Uni_key"]) &&
           (needs["unikey"].Size() == 0 || Holds(needs["unikey"], car["Uni_key"]));
}

void BackendDataCheck::Run() const {
    Settings();
    SeenCars();
    Races();
    Missions();
    Shop();
    Accounts();
}

void BackendDataCheck::Settings() const {
    const Json& divisions = File("backend/settings.json")["settings_backend"]["Divisions"]["Divisions"];
    Expect(divisions.Size() == 13, "there are 13 divisions");
    for (size_t i = 0; i < divisions.Size(); ++i) {
        Expect(Whole(divisions[i], "Number") == int(i) && Whole(divisions[i], "DivisionPoints") > 0,
               "division numbers have no gaps");
        ExpectText("race_group_" + std::to_string(i));
    }
}

void BackendDataCheck::SeenCars() const {
    const Json& list = File("backend/seen_cars.json")["seenAs"];
    std::set<std::string> seen = Keys("seen_cars.json", list, "unicar"), names;
    Expect(seen == cars, "seen_cars.json: each car of the game is seen on the street, no other one");
    for (const Json& car : list.Items())
        Expect(names.insert(LowerCase(TextOf(car, "make") + " " + TextOf(car, "model"))).second,
               "seen_cars.json: a model stands there twice");

    std::set<std::string> missing = cars;
    for (const char* list : {"named", "kinds"})
        for (const Json& line : File("backend/eyes/kinds.json")[list].Items()) {
            int64_t lots = 0;
            for (auto& [car, count] : line["cars"].Members()) {
                Expect(cars.contains(car), "kinds.json: unknown car " + car);
                missing.erase(car);
                lots += count.Int64().value_or(0);
            }
            Expect(lots == 100, "kinds.json: a line has " + std::to_string(lots) + " lots, not 100");
        }
    for (const std::string& car : missing) Expect(false, "kinds.json: no photo becomes a " + car);
}

void BackendDataCheck::Races() const {
    Json::List races = File("backend/races.json")["races"].Items();
    for (const Json& race : File("backend/races.json")["specialRaces"].Items()) races.push_back(race);
    Keys("races.json", races, "name");
    for (const Json& race : races) {
        std::string name = TextOf(race, "name");
        ExpectText(name, "race names");
        Expect(tracks.contains(TextOf(race, "track")), name + " has an unknown track");
        Expect(Whole(race, "laps") > 0 && Whole(race, "openHours") > 0, name + " has no laps or no time");
        double topPace = Real(race, "topPace");
        Expect(topPace > 0.5 && topPace < 1.05, name + ": rivals get slower, or faster than any car");

        bool hasCommonCar = false; // new players own no others
        for (const Json& car : File("serverfiles/unicars.json")["Unicars"].Items()) {
            bool fits = Cars::MeetsRequirements(race["needs"], car);
            hasCommonCar |= fits && Whole(car, "Rarity") <= 2;
            Expect(fits == SeemsToFit(car, race["needs"]),
                   name + (fits ? " admits " : " refuses ") + TextOf(car, "Uni_key") + " against its tags");
        }
        Expect(hasCommonCar, name + ": no common car may take part");
    }
}

void BackendDataCheck::Missions() const {
    const Json& missions = File("backend/missions.json")["missions"];
    std::set<std::string> keys = Keys("missions.json", missions, "key");
    const std::set<std::string> kinds{"any", "make", "color", "tag", "unicar"};
    for (const Json& mission : missions.Items()) {
        std::string name = "mission " + TextOf(mission, "key");
        int slots = 0;
        for (const Json& criterion : mission["criteria"].Items()) {
            slots += Whole(criterion, "count");
            std::string kind = TextOf(criterion, "kind");
            Expect(kinds.contains(kind), name + " asks for cars by an unknown kind: " + kind);
        }
        Expect(slots >= 1 && slots <= 5, name + ": a mission asks for one to five cars");
        const Json& reward = mission["reward"];
        Expect(reward.Has("greens") || reward.Has("tools") || reward.Has("toolboxId"),
               name + " gives nothing that is shown");
        Expect(Whole(reward, "toolboxId") <= 4, name + " gives an unknown toolbox");
    }
    for (const Json& key : File("backend/account.json")["newAccount"]["missions"].Items())
        Expect(keys.contains(Text(key)), "account.json: unknown mission " + Text(key));
}

void BackendDataCheck::Shop() const {
    const Json &goods = File("backend/shop.json")["goods"], &bundles = File("backend/shop.json")["bundles"];
    Keys("shop.json", goods, "shortCode");
    Keys("shop.json", bundles, "key");
    double mostToolsForGreens = 0, mostGreensForTools = 0;
    for (const Json& good : goods.Items()) {
        std::string code = TextOf(good, "shortCode");
        const Json &cost = good["cost"], &content = good["content"];
        Expect(Whole(cost, "greens") + Whole(cost, "tools") > 0, code + " costs nothing");
        if (content.Has("accessory")) {
            Expect(items.contains(code) && TextOf(content, "accessory") == code, code + " is no item");
            continue;
        }
        ExpectText(code);
        for (const char* kind : {"greens", "tools", "slots"})
            Expect(!content.Has(kind) ||
                       code == std::string(kind) + "_x" + std::to_string(Whole(content, kind)),
                   code + ": the name of a pack tells its amount");
        Expect(!content.Has("toolCabinet") ||
                   code == "toolcabinet_" + std::to_string(Whole(content, "toolCabinet")),
               code + ": the name of a cabinet tells its number");
        if (content.Has("tools"))
            mostToolsForGreens =
                std::max(mostToolsForGreens, Whole(content, "tools") / double(Whole(cost, "greens")));
        if (content.Has("greens"))
            mostGreensForTools =
                std::max(mostGreensForTools, Whole(content, "greens") / double(Whole(cost, "tools")));
    }
    Expect(mostToolsForGreens * mostGreensForTools < 1,
           "shop.json: changing greens and tools to and fro makes a profit");

    for (const Json& bundle : bundles.Items()) {
        std::string key = TextOf(bundle, "key");
        auto isGood = [&](const Json& good) {
            return TextOf(good, "shortCode") == key && good["cost"]["greens"] == bundle["price_greens"];
        };
        Expect(std::ranges::any_of(goods.Items(), isGood), key + " has no good of the same price");
        for (const Json& item : bundle["items"].Items())
            Expect(items.contains(Text(item)), key + " holds an unknown item");
        for (const Json& car : bundle["specific_unicars"].Items()) ExpectCar(key, car);
        for (const Json& parts : bundle["parts"].Items())
            for (auto& [car, amount] : parts.Members())
                Expect(cars.contains(car), key + " holds parts of an unknown car");
    }
}

void BackendDataCheck::Accounts() const {
    const Json& account = File("backend/account.json");
    for (auto& [item, amount] : account["newAccount"]["inventory"].Members())
        Expect(items.contains(item), "account.json: unknown item " + item);
    Expect(account["onboardingCars"].Size() == 3, "new players choose among three cars");
    for (const Json& car : account["onboardingCars"].Items()) ExpectCar("account.json", car);

    const Json& players = File("backend/players.json");
    Json::List all = players["friends"].Items();
    for (const char* other : {"asksForFriendship", "acceptsAfterAMinute"}) all.push_back(players[other]);
    for (const char* key : {"id", "uuid", "displayName"}) Keys("players.json", all, key);
    static const std::regex friendCode("[A-Z0-9]{4}(-[A-Z0-9]{4}){2}");
    for (const Json& player : all) {
        std::string name = TextOf(player, "displayName");
        Expect(std::regex_match(TextOf(player, "uuid"), friendCode), name + " has no proper friend code");
        Expect(player["cars"].Size() == 3, name + " shows three cars");
        for (const Json& car : player["cars"].Items()) ExpectCar(name, car);
        const Json &raced = player["raced"], &scanned = player["scanned"];
        if (!raced.IsNull()) ExpectText(TextOf(raced, "race"), "race names");
        Expect(raced.IsNull() || tracks.contains(TextOf(raced, "track")),
               name + " raced on an unknown track");
        Expect(scanned.IsNull() || cars.contains(TextOf(scanned, "unicar")),
               name + " scanned an unknown car");
    }
}
