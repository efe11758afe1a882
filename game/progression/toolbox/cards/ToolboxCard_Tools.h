#pragma once
#include "game/progression/toolbox/cards/ToolboxCard_Greens.h"

class DivisionObj;

// Tools are counted as greens are, once the bonus of the player's division has come on top.
class ToolboxCard_Tools : public ToolboxCard_Greens {
public:
    void SetToRessource(RessourcesIcons type, int amount, std::optional<int> boostAmount) override;

private:
    void OnMovedUp() override;
    void ShowDivision();
    void CountBonus();

    Ref<DivisionObj> _divisionObj;
    std::vector<Ref<Image>> _percentImages;
    Ref<Object> _divisionPercentRT;
    Ref<Text> _divisionBoostText;
    int startValue = 0, percent = 0;

    SCENE_FIELDS(_divisionObj, _percentImages, _divisionPercentRT, _divisionBoostText)
};
