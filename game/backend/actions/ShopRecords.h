#pragma once
#include "game/data/cars/CarData.h"

struct Car;
struct ToolboxContentAmount;

// What the shop sells for greens or tools.
struct VirtualGood {
    struct Costs {
        int greens = 0, tools = 0;

        FIELDS(greens, tools)
    };

    std::string shortCode;
    std::string type; // "VGOOD", or "CURRENCY" for packs of it
    std::string tags; // with commas between them
    std::string displayName;
    Costs currencyCosts;

    std::vector<std::string> Tags() const;
    bool HasTag(const std::string& tag) const;

    FIELDS(shortCode, type, tags, displayName, currencyCosts)
};

// Offers of the day. What they cost; -1 is no price.
struct VirtualGoodMorvith {
    int greens = -1, tools = -1;

    FIELDS(greens, tools)
};

struct VirtualGoodDaily : VirtualGoodMorvith {
    std::string key;

    FIELDS_AFTER(VirtualGoodMorvith, key)
};

struct VirtualGoodParts : VirtualGoodMorvith {
    std::string uni_key;
    int amount = 0;

    FIELDS_AFTER(VirtualGoodMorvith, uni_key, amount)
};

// Another index means other offers of the day.
struct ShopTier {
    int index = -1;

    // The driver level that opens one of the three; 0 for any other.
    static int GetItemUnlockLevel(int slot);
    static int GetPartUnlockLevel(int slot);

    FIELDS(index)
};

struct Bundle {
    std::string key;
    int64_t start_time = -1, end_time = -1; // SECONDS since 1970-01-01
    std::string use_time;                   // when there is one, the card counts down to the end
    int greens = 0, tools = 0;
    std::vector<int> tool_cabinets;
    std::vector<std::string> items, unicars;
    std::vector<Ptr<BaseCarData>> specific_unicars;
    int price = -1; // above 0 there is no price in greens
    int price_greens = -1;
    int value_multiplier = -1; // shown above 1
    std::string url_background, url_foreground;
    std::string layout_key;
    std::string bundle_type; // only one of a type is shown, that with the lowest priority
    int type_priority = 0;
    Vec2 foreground_pos{0, 0};
    std::string background_color, gradient_color, dust_color;

    OrderedMap<std::string, int> bundleParts; // by car type
    // What a bought one held.
    std::vector<Ptr<Toolbox>> tool_cabinet_values;
    std::vector<Ptr<Car>> unicars_values;

    // With its parts, which the backend lists apart.
    static Ptr<Bundle> Read(const Json& data);
    void AddToBundleParts(const std::string& unicarKey, int amount) { bundleParts[unicarKey] += amount; }
    int PartsTotal() const;
    Ptr<ToolboxContentAmount> ToToolboxAmount() const;

    FIELDS(key, start_time, end_time, use_time, greens, tools, tool_cabinets, items, unicars,
           specific_unicars, price, price_greens, value_multiplier, url_background, url_foreground,
           layout_key, bundle_type, type_priority, foreground_pos, background_color, gradient_color,
           dust_color)
};

// What was bought, and is the player's now.
struct ShopDelivery {
    std::string code;
    int greens = 0, tools = 0, slots = 0;
    bool isItem = false;
    bool isUnseen = false; // it is the player's, and comes with the next load
    Ptr<Toolbox> toolbox;
    Ptr<Bundle> bundle;

    // A toolbox or cabinets wait for the player, who is loaded once that is done.
    bool IsToOpen() const { return toolbox || (bundle && !bundle->tool_cabinet_values.empty()); }
};
