#include "game/data/ToolboxContentAmount.h"
#include "engine/core/text/Culture.h"

std::string MinMax::AmountString() const {
    auto culture = Culture::Current();
    if (min == max) return culture.Format(min, "N0");
    return culture.Format(min, "N0") + (rarity == -1 ? " - " : "-") + culture.Format(max, "N0");
}

std::string MinMax::AmountXString() const { return (min == max ? "x" : "") + AmountString(); }

void ToolboxContentAmount::SetEmpty() { greens = tools = xp = MinMax(0, -1); }

MinMax ToolboxContentAmount::ListAmount(const RaritySlots& list) {
    MinMax sum(0, -1);
    for (auto& slot : list) {
        if (!slot) continue;
        sum.min += slot->min;
        sum.max += slot->max;
    }
    return sum;
}
