#include "game/garage/list/CarListCarButton.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "game/core/MVManagers.h"
#include "game/data/cars/Car.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/colors/ButtonColor.h"
#include "game/data/colors/ColorHandler.h"
#include "game/ui/buttons/MVButton.h"
#include "game/ui/countdown/TimeUpdateUIText.h"
#include <algorithm>

REGISTER_COMPONENT(CarListCarButton, BaseCarButton);

static constexpr double CooldownCheckTime = 0.5;

void CarListCarButton::SetToCar(const Ptr<Car>& car) {
    if (coolingDown) SetCoolingDown(false); // rows are used again
    BaseCarButton::SetToCar(car);
    if (isNewObj) isNewObj->SetActive(std::ranges::count(MVCarHandler::newCars, carID) > 0);
    ShowLevelUp(*car);
    if (car->IsOnCooldown()) SetOnCooldown(*car);
}

void CarListCarButton::ShowLevelUp(const Car& car) {
    bool isOffered = OffersLevelUp(car);
    rightSideLevelUp->SetActive(isOffered);
    rightSide->SetActive(!isOffered);
    if (car.CanUpgradeUp() == Car::UpgradeIssue::NONE) return upgradeButton->SetHighlightColor();
    upgradeButton->SetColor(*MVManagers::instance->colorHandler->buttonColorOrange);
    upgradeButton->DisableHighlight();
}

void CarListCarButton::SetOnCooldown(const Car& car) {
    if (!cooldownObj) return;
    SetCoolingDown(true);
    if (timeLeftUpdateUI) timeLeftUpdateUI->SetToCooldown(car);
}

void CarListCarButton::SetCoolingDown(bool set) {
    coolingDown = set;
    SetGrayscale(set);
    cooldownObj->SetActive(set);
}

void CarListCarButton::OnUpdate() {
    if (!coolingDown || Clock::Time() < lastCooldown + CooldownCheckTime) return;
    lastCooldown = Clock::Time();
    Ptr<Car> car = Car::GetCarFromID(carID);
    if (car && !car->IsOnCooldown()) SetToCar(car);
}
