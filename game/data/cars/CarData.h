#pragma once
#include "game/data/BackendRecord.h"

struct UniCar;

struct UpgradeLevel {
    int current_level = 0, tools_cost = 0, parts_cost = 0, tools_on_scrap = 0, parts_on_scrap = 0;

    FIELDS(current_level, tools_cost, parts_cost, tools_on_scrap, parts_on_scrap)
};

// Points spent on each stat.
struct Stats {
    int HANDLING = 0, ACCELERATION = 0, TOP_SPEED = 0;

    FIELDS(HANDLING, ACCELERATION, TOP_SPEED)
};

struct CarXP {
    int firstTodayXP = 0, unicarXP = 0;

    int TotalXP() const { return firstTodayXP + unicarXP; }

    FIELDS(firstTodayXP, unicarXP)
};

struct CarHistory {
    float km_driven = 0;
    int races_driven = 0, unique_races_driven = 0, quickRaceWins = 0, quick_races_driven = 0, pos0 = 0,
        pos1 = 0, pos2 = 0;

    FIELDS(km_driven, races_driven, unique_races_driven, quickRaceWins, quick_races_driven, pos0, pos1, pos2)
};

struct Performance {
    float score = 0;
    int rank = 0;

    FIELDS(score, rank)
};

// What rewards and bundles tell of a car, too. Parts are shared between the records made from it, the list of
// accessories is copied.
struct BaseCarData : BaseGameSparksClass {
    std::string UniqueCarKey;
    std::string Brand, Model, Variant; // of the photographed car
    std::optional<int> MaxSpeed;
    std::optional<float> Acceleration;
    std::string color; // RRGGBB
    std::string custom_plate;
    std::vector<std::string> accessories;
    Ptr<UpgradeLevel> upgrade_2 = Make<UpgradeLevel>();
    Ptr<Stats> stats = Make<Stats>();
    int iteration = 0; // of the looks; part of the thumbnail's name

    Ptr<UniCar> OverriddenUnicar;

    // Looked up at each call: the collection may be renewed at any time.
    Ptr<UniCar> unicar() const;

    FIELDS_AFTER(BaseGameSparksClass, UniqueCarKey, Brand, Model, Variant, MaxSpeed, Acceleration, color,
                 custom_plate, accessories, upgrade_2, stats, iteration)
};

// A car that a player owns.
struct CarData : BaseCarData {
    std::optional<int> EngineSize, EngineEffect, EngineCylinders, Weight, People;
    std::string EnginePoweredBy;
    std::optional<float> EngineFuelConsumption;
    int64_t inserted_at = 0;
    int is_scraped = 0; // scrapped cars stay in the list until it is loaded anew
    bool free_in_garage = false;
    std::optional<int64_t> cooldown = 0;
    bool onboarding = false;
    CarXP xp;
    std::string nickname;
    std::optional<int64_t> favTime; // present for favourites, and their order
    std::string bought_race_id;
    Ptr<CarHistory> history;
    std::optional<int> historyTotalAmount;
    Performance performance;

    float Handling() const;
    void SetHandling(float handling) { handlingOverride = handling; }
    std::string GetNickname() const;
    int64_t CooldownValue() const { return cooldown.value_or(0); }

    FIELDS_AFTER(BaseCarData, EngineSize, EngineEffect, EngineCylinders, Weight, People, EnginePoweredBy,
                 EngineFuelConsumption, inserted_at, is_scraped, free_in_garage, cooldown, onboarding, xp,
                 nickname, favTime, bought_race_id, history, historyTotalAmount, performance)

private:
    float handlingOverride = -1;
};

// What a toolbox held, as the backend opened it.
struct Toolbox {
    OrderedMap<std::string, int> car_parts;
    std::vector<std::string> accessories;
    int toolbox_id = -1;
    bool can2X = true, isToolcabinet = false;
    int greens = 0, tools = 0;
    std::optional<int> tools_boost;

    int ToolsTotal() const { return tools + tools_boost.value_or(0); }
    bool IsEmpty() const { return greens == 0 && tools == 0 && car_parts.empty() && accessories.empty(); }

    FIELDS(car_parts, accessories, toolbox_id, can2X, isToolcabinet, greens, tools, tools_boost)
};
