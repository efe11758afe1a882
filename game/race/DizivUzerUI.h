#pragma once
#include "engine/scene/Component.h"

class ShowRaceOpponent;
class Slider;

// The race scene's screens.
class DizivUzerUI : public Component {
public:
    Ref<ShowRaceOpponent> showRaceStart;
    Ref<Object> loadingObj;                                         // until there is a ghost
    Ref<Slider> topSpeedSlider, handlingSlider, accelerationSlider; // for trying out stats
    float topSpeedMultiplier = 1; // from the car's speed to the one that is shown

    void ShowRaceStartScreen() {}
    void ShowIngameRace(bool /*isTestDrive*/) {}
    void ShowEndRace() {}
    void SetIngameHeader(bool /*set*/) {}
    void EnableSpeedoMeter() {}
    void DisableSpeedoMeter() {}
    void UpdateRoundText(int /*round*/, int /*amountOfRounds*/) {}
    void SetRaceTime(const std::string& /*text*/) {}

private:
    SCENE_FIELDS(showRaceStart, loadingObj, topSpeedSlider, handlingSlider, accelerationSlider)
};
