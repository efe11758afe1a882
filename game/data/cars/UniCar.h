#pragma once
#include "engine/core/math/Color.h"
#include "engine/files/Guid.h"
#include "game/data/Enums.h"

// A static car type: make and model as the game knows them.
struct UniCar {
    Guid GameVehicleId;
    int Index = 0; // place in the collection; workshop levels open ranges of it
    int Handling = 0;
    std::string Uni_key, Uni_name, Model_key, Fallback_Model_key;
    int Rarity = 0;
    std::string Primary_tag;
    std::vector<std::string> Secondary_tags;
    int Period_from = 0, Period_to = 0;
    std::string Size, Weight, Body_type, Fuel_type, Engine, Look;
    int PerformanceWeight = 0, PerformanceMaxspeed = 0, PerformanceEngineeffect = 0;
    int listIndex = -1; // in the sorted list

    static Ptr<UniCar> CreatePlaceholderUnicar(const std::string& key, const std::string& name,
                                               const std::string& model);

    std::string GetName() const;
    std::string GetDescription() const;
    std::string GetInformationString() const;
    std::string GetTooltipPartsAmount(int amount) const;

    int GetSpeed() const { return PerformanceMaxspeed; }
    float GetAcceleration() const;
    // The fall-back model's key where this type has no model of its own.
    std::string Get3DModelKey() const;
    bool CanBuild() const;

    static Color GetUnicarBackgroundColor(int carIndex);
    // The palette's colour nearest to the background's.
    static Color GetUnicarColor(int carIndex);

    FIELDS(GameVehicleId, Index, Handling, Uni_key, Uni_name, Model_key, Fallback_Model_key, Rarity,
           Primary_tag, Secondary_tags, Period_from, Period_to, Size, Weight, Body_type, Fuel_type, Engine,
           Look, PerformanceWeight, PerformanceMaxspeed, PerformanceEngineeffect, listIndex)
};
