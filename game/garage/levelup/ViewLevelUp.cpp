#include "game/garage/levelup/ViewLevelUp.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/text/Culture.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/sound/SoundSource.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/colors/ButtonColor.h"
#include "game/data/colors/ColorHandler.h"
#include "game/data/races/MVOnboarding.h"
#include "game/garage/levelup/LevelUpEffect.h"
#include "game/garage/levelup/PointSlot.h"
#include "game/garage/levelup/StatMarkers.h"
#include "game/garage/profile/ViewCarStats.h"
#include "game/garage/widgets/CarStats.h"
#include "game/garage/widgets/LevelCircle.h"
#include "game/shop/MVShop.h"
#include "game/ui/Cover.h"
#include "game/ui/MVResources.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/buttons/MVButton.h"

REGISTER_COMPONENT(ViewLevelUp);

void ViewLevelUp::OnEnabled() {
    Get<Cover>()->counters = Cover::Counters::SHOW;
    backButton->SetButtonIcon(
        MVSceneloader::instance->GetBackBttnIconSprite(MVSceneloader::BTTNBACK_ICON::DEFAULT));
    _upgradeBttn->SetIsPressed(false);
    cameraSettingsObj->SetActive(true);
    ss_ShowCustomize->PlaySound();
    if (MVOnboarding::ShouldShowPostTooltip(MVOnboarding::PostOnboardingTooltips::UPGRADE3))
        Start(ShowTipIE());
}

Routine ViewLevelUp::ShowTipIE() {
    co_await Seconds(1);
    if (points.AreAllPlaced()) co_return;
    TooltipsHandler::ShowTooltip(Localized("onboarding_upgrade3"), *onboardingTipPosition)
        .SetAnchor(ToolTipAnchor::BUTTOM)
        .SetFollowTargetPosition(true, false)
        .Start();
}

// Before they have counted the price, they would stay and push the screen down.
Routine ViewLevelUp::HideCountersIE() {
    co_await NextFrame();
    co_await Until{[] { return !MVResources::instance->IsCounting(); }};
    Get<Cover>()->counters = Cover::Counters::HIDE;
}

void ViewLevelUp::OnDisabled() {
    _showingLevelUp = false;
    if (object->IsActive()) return; // it goes with its scene
    cameraSettingsObj->SetActive(false);
    markers->Reset();
    Tweens::Cancel(*_upgradeBttn->object);
    if (std::exchange(justupgraded, false)) onPostUpgradedCar.Raise();
}

void ViewLevelUp::Bttn_Back() {
    if (object->IsActiveInScene()) scannedCarStats->DisableSecondaryScreen();
}

void ViewLevelUp::SetToCar(const Ptr<Car>& car) {
    currentCar = car;
    Ptr<CarData> copy = Make<CarData>(*car->carData);
    copy->stats = Make<Stats>(*copy->stats);
    copy->upgrade_2 = Make<UpgradeLevel>(*copy->upgrade_2);
    copyOfCurrentCar = Car::GetCarFromCardata(copy);
    _carLevelCircle->SetToCar(copyOfCurrentCar, true);
    carStats->SetToCar(car, false);

    Car::UpgradeIssue issue = car->CanUpgradeUp();
    bool hasPoints = issue == Car::UpgradeIssue::NONE || issue == Car::UpgradeIssue::TOOLS;
    statsPointObj->SetActive(hasPoints);
    markers->object->SetActive(hasPoints);
    insufficientResourcesObj->SetActive(!hasPoints);
    SetCost(issue);

    points = {};
    for (auto& slot : statPoints) slot->Empty(true);
    markers->Reset();
    upgradeButton->transform.SetLocalScale(0);
    Object& pulsing = *_upgradeBttn->object;
    Tweens::Cancel(pulsing);
    pulsing.transform.SetLocalScale(1);
    Tweens::Scale(pulsing, 1.05f, 0.3f).BackAndForth();
    ShowPoints();
}

void ViewLevelUp::SetCost(Car::UpgradeIssue issue) {
    bool isAtTop = issue == Car::UpgradeIssue::MAXLEVEL;
    std::string price = MVResources::GetRessourcesStringUpgrade(*currentCar->carData->upgrade_2);
    std::string cost = FillText(Localized("cost"), price.empty() ? Localized("free") : price);
    costText->SetText(isAtTop ? "" : cost);
    insufficientResourcesText->SetText(isAtTop ? Localized("car_at_max_level") : cost);
}

// Once confirmed, the points are those that the backend was told.
void ViewLevelUp::AddToStat(int stat) {
    if (justupgraded) return;
    if (auto slot = points.Add(stat)) {
        TooltipsHandler::HideTooltips();
        statPoints.at(size_t(*slot))->Fill(statSprites.at(size_t(stat)), statColors.at(size_t(stat)));
        scannedCarStats->JumpCurrentCarWithoutSound();
        ShowPoints();
    }
    upgradeButtonsSounds.at(size_t(stat))->PlaySound();
}

void ViewLevelUp::RemovePoint(int point) {
    if (justupgraded) return;
    points.Remove(point);
    statPoints.at(size_t(point))->Empty(false);
    ShowPoints();
}

void ViewLevelUp::ShowPoints() {
    for (int stat = 0; stat < std::ssize(LevelUpPoints::StatOrder); ++stat)
        carStats->SetUpgrade(points.Raised(*copyOfCurrentCar, stat), LevelUpPoints::StatOrder[size_t(stat)]);
    bool isReady = points.AreAllPlaced();
    markers->Offer(!isReady);
    Tweens::Cancel(*upgradeButton);
    Tweens::Scale(*upgradeButton, isReady ? 1 : 0, 0.2f);
    if (isReady) UpdateButtonStatus();
}

void ViewLevelUp::UpdateButtonStatus() {
    if (currentCar->CanUpgradeUp() != Car::UpgradeIssue::TOOLS) return _upgradeBttn->SetHighlightColor();
    _upgradeBttn->SetColor(*MVManagers::instance->colorHandler->buttonColorOrange);
    _upgradeBttn->DisableHighlight();
}

void ViewLevelUp::LevelUp_Bttn() {
    if (justupgraded || !points.AreAllPlaced() || !object->IsActiveInScene()) return;
    Car::UpgradeIssue issue = currentCar->CanUpgradeUp();
    if (issue == Car::UpgradeIssue::TOOLS) {
        MVManagers::instance->mvCarhandler->currentCar = currentCar;
        MVShop::ShowInsufficientFunds("levelup", currentCar->carData->upgrade_2->tools_cost,
                                      RessourcesToShow::TOOLS,
                                      WhileAlive(this, &ViewLevelUp::UpdateButtonStatus));
    }
    if (issue != Car::UpgradeIssue::NONE) return;
    justupgraded = true;
    _upgradeBttn->SetIsPressed(true);
    onLevelUpCar.Raise(points.Sum());
}

void ViewLevelUp::AllowAgain() {
    if (!std::exchange(justupgraded, false)) return;
    if (Ptr<Car> listed = Car::GetCarFromID(currentCar->carData->gsID())) currentCar = listed;
    _upgradeBttn->SetIsPressed(false);
    UpdateButtonStatus();
}

void ViewLevelUp::ShowLevelUpEffect() {
    if (!justupgraded) {
        if (object->IsActiveInScene()) SetToCar(currentCar);
        return scannedCarStats->SetToCarLevelAndUpgrade();
    }
    if (std::exchange(_showingLevelUp, true)) return;
    Start(HideCountersIE());
    backButton->SetButtonIcon(
        MVSceneloader::instance->GetBackBttnIconSprite(MVSceneloader::BTTNBACK_ICON::CHECK));
    effect->Play(copyOfCurrentCar, points);
}
