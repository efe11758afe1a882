#pragma once
#include "game/ui/resources/BonusPopup.h"

// Shows on how many days in a row the player has scanned a car.
class FirstScanOfTheDay : public BonusPopup {
public:
    void SetTheAmount(int amount, bool instant);

private:
    Ref<Object> toggles; // a mark for each day, with its fill as first child

    SCENE_FIELDS(toggles)
};
