#pragma once
#include "game/garage/list/BaseCarButton.h"

class TimeUpdateUIText;

// A row of a car list. It tells whether the car is new, can be levelled up, or has to rest.
class CarListCarButton : public BaseCarButton {
public:
    Ref<MVButton> upgradeButton;

    void SetToCar(const Ptr<Car>& car) override;
    void SetOnCooldown(const Car& car);

    void OnUpdate() override;

private:
    void ShowLevelUp(const Car& car);
    void SetCoolingDown(bool set);

    Ref<Object> rightSideLevelUp, rightSide; // with the level-up button, and without
    // Optional.
    Ref<TimeUpdateUIText> timeLeftUpdateUI;
    Ref<Object> isNewObj, cooldownObj;

    bool coolingDown = false;
    double lastCooldown = 0; // when it was checked

    SCENE_FIELDS(upgradeButton, rightSideLevelUp, rightSide, timeLeftUpdateUI, isNewObj, cooldownObj)
};
