#pragma once
#include "engine/core/Ref.h"
#include <optional>
#include <string>

class Object;

// The parts of a collected reward that fly into the counters.
struct RewardPayout {
    std::optional<int> greens, tools;
    std::string accessoryKey;

    // Adds greens and tools to the player's record. False when there was nothing.
    bool PayFrom(const Ref<Object>& source) const;
};
