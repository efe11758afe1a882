#pragma once
#include "game/progression/toolbox/cards/ToolboxCard.h"

// Greens, which fly from the card into their counter.
class ToolboxCard_Greens : public ToolboxCard {
public:
    void SetToRessource(RessourcesIcons type, int amount, std::optional<int> boostAmount) override;

protected:
    void OnFastForward() override;
    void OnMovedUp() override;
    // Only the first call counts.
    void CountUp();

    int endValue = 0;

private:
    float flightOffset = -25; // from the middle of the card
    bool countedUp = false;

    SCENE_FIELDS(flightOffset)
};
