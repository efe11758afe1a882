#include "game/garage/list/MVCarlist.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/text/Culture.h"
#include "engine/render/screen/Screen.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "engine/ui/widgets/ScrollView.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/backend/actions/CarRequests.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/core/sound/SoundSource.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/cars/CarTag.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/cars/UniCar.h"
#include "game/data/player/GSPlayer.h"
#include "game/garage/catalogue/CarCatalogue.h"
#include "game/garage/catalogue/CarListSwiper.h"
#include "game/garage/list/CarListCarButton.h"
#include "game/garage/list/CarTagFilter.h"
#include "game/garage/list/UpgradeHint.h"
#include "game/garage/profile/ViewCarStats.h"
#include "game/race_org/list/MVRaceList.h"
#include "game/scanner/reveal/ShowACar.h"
#include "game/shop/MVShop.h"
#include "game/ui/MVMessage.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/buttons/MVButton.h"
#include "game/ui/motion/TMPLowestDenominatorSize.h"

REGISTER_COMPONENT(MVCarlist, BaseCarlist);

void MVCarlist::ForgetPlayer() {
    MVCarHandler::newCars.clear();
    showCar = showUpgradeCar = returnToRace = "";
    lastTag = GameVehicleTag::Unknown;
    mvCarlistSort = SortTypes::TOPSPEED;
}

void MVCarlist::OnStarted() {
    MVManagers::Backend().playerLoad->onLoaded.Add(this, [this] { OnPlayerLoaded(); });
    MVManagers::Backend().cars->onCarsLoaded.Add(this, [this] { OnCarsLoaded(); });
    tagFilter->onChoose.Add(this, [this](GameVehicleTag tag) {
        if (!MVMessage::IsShowingMessage()) SetCurrentTag(tag);
    });
    carListSwiper->ChangeScreenInstant(0);
    UpdateCarlistAmount();
    tagFilter->CreateTagButtons();
    currentSortingType = mvCarlistSort;
    SetSortingBttnIcon();
    SortNow();
    SetCurrentTag(lastTag);
    mayHintAtUpgrade = showUpgradeCar.empty() && showCar.empty();
    OpenHandedOverCar();
}

void MVCarlist::OnDestroyed() {
    if (!returnToRace.empty()) MVRaceList::showRaceScreenOnEnable = 0; // the player has gone elsewhere
    showCar = showUpgradeCar = returnToRace = "";
    if (MVMessage::instance) TooltipsHandler::HideTooltips();
}

void MVCarlist::OpenHandedOverCar() {
    Ptr<Car> car = Car::GetCarFromID(showUpgradeCar.empty() ? showCar : showUpgradeCar);
    if (!car) return;
    // What is listed when its profile is closed. A tag that is chosen once more gives way to all cars.
    SetCurrentTag(showUpgradeCar.empty() ? lastTag
                                         : CarTag::ParseString(car->carData->unicar()->Primary_tag));
    OpenCar(car);
}

void MVCarlist::SetCurrentTag(GameVehicleTag newTag) {
    TooltipsHandler::HideTooltips(); // the rows are new, and the tag gets a header
    lastTag = currentCarTag = newTag == currentCarTag ? GameVehicleTag::Unknown : newTag;
    MVSoundManager::Play(&MVSoundManager::ss_Pop);
    tagFilter->CheckBrands();
    tagFilter->ShowChosen(currentCarTag);
    CreateOwnList();
}

void MVCarlist::SetSortingMethod(SortTypes type) {
    currentSortingType = type;
    SortNow();
    CreateOwnList();
}

void MVCarlist::Bttn_Sort() {
    BaseCarlist::Bttn_Sort();
    mvCarlistSort = currentSortingType;
}

void MVCarlist::CreateOwnList() {
    CreateList([this](const std::string& carID) { ShowCar(carID); },
               [this](const std::string& carID) { ShowUpgradeCar(carID); });
}

// The rows slide in from below, as the list springs back.
void MVCarlist::BeforeCreateList() {
    scrollRect->StopMovement();
    scrollRect->Content()->GetRect().SetAnchoredPosition({0, -float(Screen::Size().y)});
    lastObj->SetActive(false);
}

void MVCarlist::AfterCreateList() {
    lastObj->MakeLast();
    lastObj->SetActive(true);
    zeroCars_text->object->SetActive(availableCars.empty());
    std::string tag =
        currentCarTag == GameVehicleTag::Unknown ? "" : CarTag::GetLocalizedTag(currentCarTag, true);
    zeroCars_text->SetText(FillText(Localized("zero_cars"), Culture::Current().ToUpper(tag)));
}

void MVCarlist::AfterAttachingRows() {
    constexpr float SlideTime = 0.4f; // only then it has all rows that the player sees
    if (std::exchange(mayHintAtUpgrade, false)) Tweens::Call(this, SlideTime, [this] { HintAtUpgrade(); });
}

void MVCarlist::HintAtUpgrade() {
    if (firstUpgradeObj && firstUpgradeObj->IsActiveInScene())
        ShowUpgradeHint(UpgradeHint::UPGRADE1,
                        *firstUpgradeObj->Get<CarListCarButton>()->upgradeButton->object,
                        firstUpgradeObj->Parent(), hintRoom.Get());
}

void MVCarlist::UpdateCarlistAmount() {
    int count = MVCarHandler::GetCarListCount(), places = MVManagers::Settings()->car_settings.GetMaxCars();
    carAmount_text->SetText(FillText(Localized("workshop_x_y"), count, places));
    _topLowestDenominator->ForceResetLowestSize();
    int level = MVManagers::MyPlayer()->driver_progression->workshop_level;
    _carWorkshopImage->SetSprite(MVManagers::instance->mvCarhandler->GetWorkshopIcon(level, false));
    buySlot_BttnObj->object->SetActive(count >= places);
    ShowEmptyGarageHint(count < 2);
}

void MVCarlist::ShowEmptyGarageHint(bool set) {
    if (set == _emptyGarageObj->IsActive()) return;
    Tweens::Cancel(*_emptyGarageObj);
    _emptyGarageObj->SetActive(set);
    if (!set) return;
    _emptyGarageObj->transform.SetLocalScale(Vec3(0));
    Tweens::Scale(*_emptyGarageObj, 1, 0.2f).Delay(1).With(Ease::Spring).OnComplete([this] {
        _emptyGarage_bttn->SetHighlight(false);
    });
}

// Places, tools and parts may have changed.
void MVCarlist::OnPlayerLoaded() {
    UpdateCarlistAmount();
    for (auto& car : availableCars) UpdateButtonForCar(car->carData->gsID());
}

// All records are new, and a car whose scrapping was refused is back.
void MVCarlist::OnCarsLoaded() {
    UpdateCarlistAmount();
    RenewRows();
    _showACar->carStats->FollowCarList();
}

void MVCarlist::OnScrapUpdateList() {
    UpdateCarlistAmount();
    RenewRows();
}

void MVCarlist::Bttn_BuyGarageSlot() {
    MVShop::ShowShopInsufficientFunds("garage_full", {1, RessourcesToShow::CARS},
                                      WhileAlive(this, &MVCarlist::UpdateCarlistAmount));
}

void MVCarlist::Bttn_GoToCamera() {
    TooltipsHandler::HideTooltips();
    MVSceneloader::instance->LoadScene(SCENES::MVCamera);
}

void MVCarlist::ShowCar(const std::string& carID) {
    if (Ptr<Car> car = Car::GetCarFromID(carID)) OpenCar(car);
}

void MVCarlist::ShowUpgradeCar(const std::string& carID) {
    Ptr<Car> car = Car::GetCarFromID(carID);
    if (!car) return;
    MVOnboarding::OverwritePostTooltip(UpgradeHint::UPGRADE2);
    OpenCar(car);
    _showACar->carStats->Bttn_ShowLevelUpCar();
}

void MVCarlist::OpenCar(const Ptr<Car>& car) {
    ss_ShowCar->PlaySound();
    currentCarID = car->carData->gsID();
    MVManagers::instance->mvCarhandler->currentCar = car;
    std::erase(MVCarHandler::newCars, currentCarID);
    UpdateButtonForCar(currentCarID);
    OpenProfile();
    ViewCarStats& profile = *_showACar->carStats;
    profile.SetToCar(car, true, true, true);
    profile.SpawnCar(car);
    profile.SetBackground(car);
    profile.PopIn();
    if (car->CanUpgradeUp() == Car::UpgradeIssue::NONE)
        ShowUpgradeHint(UpgradeHint::UPGRADE2, *profile.upgradeButton->object,
                        profile.upgradeButton->object->Parent(), profile.hintRoom.Get());
}

void MVCarlist::ShowUnicar(const std::string& uni_key) {
    currentCarID = "";
    OpenProfile();
    Ptr<Car> car = Car::GetCarFromCardata(MVCarHandler::GetUnicarCarData(uni_key));
    Ptr<UniCar> unicar = car->carData->unicar();
    const CarTag& tag = MVManagers::instance->mvCarhandler->GetCarTag(unicar->Primary_tag);
    bool isUnowned = !MVCarHandler::playerCarCatalogue.GetCatalougeCar(uni_key);
    ViewCarStats& profile = *_showACar->carStats;
    profile.SpawnCar(car, [&profile, isUnowned, color = tag.GetDarkenTagColor()] {
        if (isUnowned) profile.SetCarOverrideColor(color);
    });
    profile.SetToUnicar(unicar, isUnowned);
    profile.SetBackground(tag);
    profile.PopIn();
}

void MVCarlist::OpenProfile() {
    MVSceneloader::instance->ShowBackButton(false);
    canvasObj->SetActive(false);
    TooltipsHandler::HideTooltips();
    _showACar->object->SetActive(true);
    _showACar->carStats->SetBackButtonFunction([this] { HideCar(); });
}

void MVCarlist::HideCar() {
    if (MVMessage::IsShowingMessage() || MVSceneloader::instance->IsLoading()) return;
    if (returnToRace.empty()) return HideCarForce();
    MVRaceList::showRaceIDOnEnable = std::exchange(returnToRace, "");
    MVSceneloader::instance->LoadScene(SCENES::MVRaces);
}

void MVCarlist::HideCarForce() {
    tagFilter->CheckBrands();
    ViewCarStats& profile = *_showACar->carStats;
    if (!profile.object->IsActive()) profile.DisableSecondaryScreen(); // its car may have been scrapped there
    canvasObj->SetActive(true);
    _showACar->object->SetActive(false);
    profile.ResetCamera();
    MVSceneloader::instance->ShowBackButton(true);
}

void MVCarlist::HideCarList() {
    HideCarForce();
    canvasObj->SetActive(false);
    MVSceneloader::instance->ShowBackButton(false);
}
