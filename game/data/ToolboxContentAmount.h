#pragma once
#include "game/data/cars/CarData.h"

enum class ToolboxContentType {
    TOOLBOX, // a definition: ranges and random items
    BUNDLE,
    OTHER, // described by its fixed items
    REWARD
};

struct MinMax {
    int min = 0, max = 0;
    int rarity = -1; // 0 to 5; -1 for resources and sums

    MinMax(int amount, int rarity) : MinMax(amount, amount, rarity) {}
    MinMax(int min, int max, int rarity) : min(min), max(max), rarity(rarity) {}

    std::string AmountString() const;
    std::string AmountXString() const; // "x5" for a fixed amount
};

// What a toolbox, bundle, pack or reward holds, as the player is told. It grants nothing.
struct ToolboxContentAmount {
    // By rarity; a place may be empty, and an entry's own rarity counts.
    using RaritySlots = std::vector<std::optional<MinMax>>;

    std::string toolboxName, extraText;
    ToolboxContentType contentType = ToolboxContentType::TOOLBOX;
    std::optional<MinMax> greens, tools, xp;
    RaritySlots parts, accessories; // drawn at random
    std::vector<int> toolcabinets, toolboxes;
    std::vector<std::string> fixedAccessory;
    OrderedMap<std::string, int> fixedParts;
    std::vector<std::string> fixesUnicars; // car types that the content is about
    std::vector<Ptr<BaseCarData>> specificUnicars;
    int workshopSlots = -1;
    bool showLevelCircle = false;

    // Greens, tools and XP of 0, for contents that are filled piece by piece.
    void SetEmpty();

    static MinMax ListAmount(const RaritySlots& list);
    MinMax PartsAmounts() const { return ListAmount(parts); }
    MinMax AccessoriesAmount() const { return ListAmount(accessories); }
};
