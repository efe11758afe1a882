#pragma once
#include "game/data/cars/CarData.h"

struct ToolboxContentAmount;

// What a race, mission, message or achievement pays out. What is absent is not part of it.
struct GenericReward {
    std::optional<int> tools, greens, xp, toolboxId;
    Ptr<Toolbox> toolbox; // that toolbox's content
    std::string unicarKey;
    Ptr<CarData> unicar;
    std::string accessoryKey;

    // XP and the toolbox's content do not count.
    int AmountOfRewards() const;
    Ptr<ToolboxContentAmount> ToToolboxContent() const;

    FIELDS(tools, greens, xp, toolboxId, toolbox, unicarKey, unicar, accessoryKey)
};
