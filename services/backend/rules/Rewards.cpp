#include "services/backend/rules/Rewards.h"
#include "services/backend/rules/Achievements.h"
#include "services/backend/rules/Cars.h"
#include "services/backend/rules/Progression.h"
#include "services/backend/rules/racing/Divisions.h"
#include <algorithm>
#include <cmath>
#include <map>
#include <tuple>

void Rewards::Pay(Call& call, const char* currency, int64_t amount, const char* refusal) {
    if (amount < 0 || Whole(call.player, currency) < amount) throw Refusal(refusal);
    Add(call.player, currency, -amount);
}

void Rewards::AddParts(Call& call, const std::string& unicar, int64_t amount) {
    Add(call.player["parts_wallet"], unicar, amount);
}

void Rewards::AddItem(Call& call, const std::string& accessory) {
    Add(call.player["inventory"], accessory, 1);
}

bool Rewards::TakeItem(Call& call, const std::string& accessory) {
    Json& inventory = call.player["inventory"];
    if (Whole(inventory, accessory) < 1) return false;
    Add(inventory, accessory, -1);
    if (Whole(inventory, accessory) == 0) inventory.Remove(accessory);
    return true;
}

bool Rewards::IsUnlocked(const Call& call, const Json& accessory) {
    return Whole(accessory, "Group") <= Divisions::NumberOf(call.Game(), call.player);
}

static void GainItem(Call& call, const std::string& accessory) {
    Rewards::AddItem(call, accessory);
    Achievements::Count(call, "AccessoryOwned");
}

// Cars that can use parts come before all others, then unlocked ones of this rarity or the next higher one,
// and then what comes nearest to it.
static std::vector<std::string> TypesForParts(const Call& call, int rarity) {
    int64_t unlocked = Whole(call.player, "workshop_unlocks");
    std::map<std::tuple<bool, bool, int64_t>, std::vector<std::string>> types;
    for (const Json& type : call.Game().unicars["data"].Items()) {
        std::string key = TextOf(type, "Uni_key");
        int64_t above = Whole(type, "Rarity") - rarity;
        bool isFitting = above >= 0 && Whole(type, "Index") < unlocked;
        types[{!Cars::ArePartsOfUse(call, key), !isFitting, std::abs(above)}].push_back(key);
    }
    return types.begin()->second;
}

// Where the division has none of that rarity yet, the next lower one stands in.
static std::vector<std::string> UnlockedItems(const Call& call, int rarity) {
    std::vector<std::string> items;
    for (int lower = rarity; lower > 0 && items.empty(); --lower)
        for (const Json& item : call.Game().accessories["data"].Items())
            if (Whole(item, "Rarity") == lower && Rewards::IsUnlocked(call, item))
                items.push_back(TextOf(item, "Key"));
    return items;
}

// The shop tells what a cabinet holds, but a toolbox may surprise: two items in five are rarer than planned,
// two in five of these are rarer still, and so on.
static int RarityOfItem(SeededRandom& random, const Json& definition, int rarity) {
    while (definition.Has("Toolbox_id") && rarity < 6 && random.Next(5) < 2) ++rarity;
    return rarity;
}

static Json DrawContent(Call& call, const Json& definition) {
    SeededRandom random = call.Draw("toolboxes");
    auto range = [&](const char* from, const char* to) {
        int64_t least = Whole(definition, from);
        return least + random.Next(int(Whole(definition, to) - least) + 1);
    };
    auto oneOf = [&](const std::vector<std::string>& keys) { return keys[random.Next(int(keys.size()))]; };
    Json content{{"greens", range("Greens_min", "Greens_max")},
                 {"tools", range("Tools_min", "Tools_max")},
                 {"car_parts", Json::MakeObject()},
                 {"accessories", Json::MakeList()}};
    for (int rarity = 1; rarity <= 6; ++rarity) {
        std::string name = "R" + std::to_string(rarity);
        if (int64_t parts = Whole(definition["Parts"][name], "Parts")) // two rarities may come to one type
            Add(content["car_parts"], oneOf(TypesForParts(call, rarity)), parts);
        for (int64_t i = Whole(definition["Items"], name); i > 0; --i)
            if (auto items = UnlockedItems(call, RarityOfItem(random, definition, rarity)); !items.empty())
                content["accessories"].Add(oneOf(items));
    }
    return content;
}

static void Credit(Call& call, const Json& content) {
    Add(call.player, "greens", Whole(content, "greens"));
    Add(call.player, "tools", Whole(content, "tools") + Whole(content, "tools_boost"));
    for (auto& [unicar, amount] : content["car_parts"].Members())
        Rewards::AddParts(call, unicar, amount.Int64().value_or(0));
    for (const Json& item : content["accessories"].Items()) GainItem(call, *item.Text());
}

static Json Open(Call& call, const char* kind, int64_t id, int64_t boostPercent) {
    const Json* definition = FindBy(call.Game().toolboxes["data"], kind, id);
    if (!definition) throw Refusal("UnknownToolbox", id);
    Json toolbox = DrawContent(call, *definition);
    if (int64_t boost = std::llround(double(Whole(toolbox, "tools") * boostPercent) / 100))
        toolbox["tools_boost"] = boost;
    Credit(call, toolbox);
    bool isCabinet = kind == std::string_view("Toolcabinet_id");
    toolbox["toolbox_id"] = id;
    toolbox["can2X"] = !isCabinet;
    toolbox["isToolcabinet"] = isCabinet;
    return toolbox;
}

Json Rewards::OpenToolbox(Call& call, int64_t id, int64_t toolsBoostPercent) {
    Json toolbox = Open(call, "Toolbox_id", id, toolsBoostPercent);
    Achievements::Count(call, "ToolboxOpened");
    // Several may wait to be opened in the game.
    constexpr size_t MostWaiting = 20;
    auto& waiting = call.player["toolboxesToDouble"].EditItems();
    if (waiting.size() >= MostWaiting) waiting.erase(waiting.begin());
    waiting.push_back(toolbox);
    return toolbox;
}

Json Rewards::OpenCabinet(Call& call, int64_t id) {
    Achievements::Count(call, "ToolboxOpened");
    return Open(call, "Toolcabinet_id", id, 0);
}

Json Rewards::DoubleToolbox(Call& call, const std::string& id) {
    auto& waiting = call.player["toolboxesToDouble"].EditItems();
    auto latest = std::find_if(waiting.rbegin(), waiting.rend(), [&](const Json& toolbox) {
        return id.empty() || id == std::to_string(Whole(toolbox, "toolbox_id"));
    });
    if (latest == waiting.rend()) throw Refusal("NothingToDouble");
    Json toolbox = std::move(*latest);
    waiting.erase(std::next(latest).base());
    Credit(call, toolbox);
    toolbox["can2X"] = false;
    return toolbox;
}

Json Rewards::Grant(Call& call, const Json& reward) {
    Json granted = Json::MakeObject();
    for (const char* currency : {"greens", "tools"})
        if (int64_t amount = Whole(reward, currency)) {
            Add(call.player, currency, amount);
            granted[currency] = amount;
        }
    if (int64_t xp = Whole(reward, "xp")) {
        Progression::AddXp(call, xp);
        granted["xp"] = xp;
    }
    if (std::optional<int64_t> toolbox = reward["toolboxId"].Int64()) {
        granted["toolboxId"] = *toolbox;
        granted["toolbox"] = OpenToolbox(call, *toolbox);
    }
    if (std::string accessory = TextOf(reward, "accessoryKey"); !accessory.empty()) {
        GainItem(call, accessory);
        granted["accessoryKey"] = accessory;
    }
    if (std::string unicar = TextOf(reward, "unicarKey"); !unicar.empty()) {
        Json car = Cars::Make(call, unicar, TextOf(reward, "color"));
        // A prize must not fail on a full garage.
        car["free_in_garage"] = Cars::PlacesTaken(call.player) >= Cars::Places(call.Game(), call.player);
        granted["unicarKey"] = unicar;
        granted["unicar"] = Cars::Add(call, std::move(car));
    }
    return granted;
}
