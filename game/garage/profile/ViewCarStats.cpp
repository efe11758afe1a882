#include "game/garage/profile/ViewCarStats.h"
#include "engine/core/text/Culture.h"
#include "engine/core/time/Clock.h"
#include "engine/physics/Layers.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/ExtensionMethods.h"
#include "game/core/MVDebug.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/cars/UniCar.h"
#include "game/data/collections/MVDriverProgressionManager.h"
#include "game/data/colors/ButtonColor.h"
#include "game/data/colors/ColorHandler.h"
#include "game/data/player/MVPlayerInventory.h"
#include "game/garage/levelup/ViewLevelUp.h"
#include "game/garage/list/CarSimilarButton.h"
#include "game/garage/profile/CarStage.h"
#include "game/garage/profile/DragToRotateObject.h"
#include "game/garage/profile/ProfileSheet.h"
#include "game/garage/widgets/CarInformation.h"
#include "game/garage/widgets/CarRank.h"
#include "game/garage/widgets/CarRarity.h"
#include "game/garage/widgets/CarStats.h"
#include "game/garage/widgets/CarTags.h"
#include "game/garage/widgets/LevelCircle.h"
#include "game/garage/workshop/WorkshopVisuals.h"
#include "game/ui/MVResources.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/buttons/ButtonHold.h"
#include "game/ui/buttons/MVButton.h"
#include "game/ui/countdown/TimeUpdateUIText.h"
#include "game/visuals/cars/Car3DModel.h"

REGISTER_COMPONENT(ViewCarStats);

void ViewCarStats::OnEnabled() {
    dragToRotateObject->onPress.Add(this, [this] { JumpCurrentCar(); });
}

void ViewCarStats::OnDisabled() {
    if (dragToRotateObject) dragToRotateObject->onPress.Remove(this);
}

void ViewCarStats::OnUpdate() {
    if (!currentCar || !_timeLeftUpdateUI->object->IsActive() || Clock::Time() < lastCooldown + 0.5) return;
    lastCooldown = Clock::Time();
    _timeLeftUpdateUI->object->SetActive(currentCar->IsOnCooldown());
}

// --- What the sheet tells

void ViewCarStats::ShowAreas(bool ofCar) {
    for (auto& area : {_topArea, _similiarArea, _favObj}) area->SetActive(ofCar);
    _unicarArea->SetActive(!ofCar);
    nicknameObj->SetActive(ofCar && MVManagers::Settings()->car_settings.enable_nickname);
    backButtonObj->SetActive(true);
    if (workshopVisuals) workshopVisuals->SetWorkshopVisuals(ofCar);
    stage->ShowHall(!workshopVisuals || !ofCar);
    carUnicarLogo->SetSprite(MVManagers::instance->mvCarhandler->GetUnicarNameSprite(currentUnicar->Uni_key));
    carUnicarLogo->SetNativeSize();
}

void ViewCarStats::SetToCar(Ptr<Car> car, bool showBaseArea, bool showLevelUpBttn, bool showScrapArea) {
    currentCar = car;
    currentUnicar = car->carData->unicar();
    MVDebug::SetToolbarHeader("Car: " + currentUnicar->Uni_key, "car", car->carData->gsID());
    ShowAreas(true);
    _baseArea->SetActive(showBaseArea);
    _baseButtonArea->SetActive(showScrapArea);
    _notSpottedYetObj->SetActive(false);
    _infoArea->SetActive(true);

    SetSimilarCars(car);
    SetCooldown(*car);
    SetNickName(car);
    favoriteFillObj->SetActive(car->IsFav());
    _baseCarStats->SetToCarBaseStats(car);
    _carTags->SetToUnicar(*currentUnicar);
    _carRank->SetToCar(car);
    _carRarity->SetToCar(car);
    _carInformation->SetToCar(car);

    upgradeButton->object->SetActive(showLevelUpBttn);
    maxLevelButton->object->SetActive(false);
    SetToCarLevelAndUpgrade();
    customizeButton->SetColor(*customizeCarColor);
    customizeButton->GetButtonHold().SetNotification(int(MVPlayerInventory::newInventory.size()));
}

void ViewCarStats::SetToUnicar(const Ptr<UniCar>& unicar, bool setTransparent) {
    currentCar = nullptr;
    currentUnicar = unicar;
    ShowAreas(false);
    _baseArea->SetActive(false);
    _baseButtonArea->SetActive(false);
    _timeLeftUpdateUI->object->SetActive(false);

    carLevel_unicar->SetToUnicar(*unicar);
    _carRarityUnicar->SetToUnicar(*unicar);
    _carTagsUnicar->SetToUnicar(*unicar);
    unicarBuildButtonObj->SetActive(setTransparent);
    if (setTransparent) SetBuildButton(*unicar);
    bool isOwned = MVCarHandler::playerCarCatalogue.GetCatalougeStatusOfCar(unicar->Uni_key) ==
                   CarCatalougeStatus::OWNED;
    _notSpottedYetObj->SetActive(!isOwned);
    _infoArea->SetActive(isOwned);
    if (isOwned) _carInformation->SetToUnicar(*unicar);
}

void ViewCarStats::SetBuildButton(const UniCar& unicar) {
    int cost = MVManagers::Settings()->race.build_car_cost;
    buildPrice->SetText(MVResources::GetRessourcesStringScrap({.parts_on_scrap = cost}));
    _hidePriceObj->SetActive(!unicar.CanBuild());
    if (unicar.CanBuild()) return buildButton->SetHighlightColor();
    buildButton->SetColor(*MVManagers::instance->colorHandler->buttonColorGray);
    buildButton->DisableHighlight();
}

void ViewCarStats::SetCooldown(const Car& car) {
    _timeLeftUpdateUI->object->SetActive(car.IsOnCooldown());
    if (car.IsOnCooldown()) _timeLeftUpdateUI->SetToCooldown(car);
}

void ViewCarStats::SetNickName(const Ptr<Car>& car) {
    std::string name =
        MVManagers::Settings()->car_settings.enable_nickname ? car->carData->GetNickname() : "";
    std::string lines = name.empty() ? Localized("nickname") : ExtensionMethods::LineBreakString(name, 9);
    nickname->SetText("'" + ExtensionMethods::Trim(lines) + "'");
    nickname->SetColor(Color(1, 1, 1, name.empty() ? 0.7f : 1));
}

void ViewCarStats::SetSimilarCars(const Ptr<Car>& car) {
    similarCarsObj->DestroyChildren();
    std::vector<Ptr<Car>> similar = Car::GetSimilarCars(car, 5);
    similarCount = int(similar.size());
    ShowSimilarCount();
    for (const Ptr<Car>& other : similar) {
        auto& row = *similarCarTemplate->Instantiate(similarCarsObj.Get()).Get<CarSimilarButton>();
        row.SetToCar(other);
        row.CompareToCar(other, car);
        row.onScrapped.Add(this, [this] {
            --similarCount;
            ShowSimilarCount();
            SetToCarLevelAndUpgrade();
            onSimilarScrapped.Raise();
        });
    }
}

void ViewCarStats::ShowSimilarCount() {
    similarHeadline->SetText(FillText(Localized("similar"), similarCount));
    _noSimilarObj->SetActive(similarCount == 0);
}

void ViewCarStats::SetLevelUpBttn(const Ptr<Car>& car) {
    using enum Car::UpgradeIssue;
    Car::UpgradeIssue issue = car->CanUpgradeUp();
    upgradeButton->object->SetActive(issue != MAXLEVEL);
    maxLevelButton->object->SetActive(issue == MAXLEVEL);
    MVButton& button = issue == MAXLEVEL ? *maxLevelButton : *upgradeButton;
    if (issue == PARTS || issue == MAXLEVEL)
        button.SetToPressedWithFunction([this] { Bttn_UpgradeCarDisabled(); });
    else if (!button.GetButtonHold().IsInteractable())
        button.SetIsPressed(false);

    if (issue == NONE || issue == MAXLEVEL) return button.SetHighlightColor();
    const ColorHandler& colors = *MVManagers::instance->colorHandler;
    button.SetColor(issue == TOOLS ? *colors.buttonColorOrange : *colors.buttonColorGray);
    button.DisableHighlight();
}

void ViewCarStats::SetToCarLevelAndUpgrade(Ptr<Car> car) {
    if (!car) car = currentCar;
    if (!car) return;
    carLevel_top->SetToCar(car, true);
    carStats->SetToCar(car, false);
    scrapReward->SetText(car->GetScrapString(true));
    if (upgradeButton->object->IsActive()) SetLevelUpBttn(car);
}

void ViewCarStats::FollowCarList() {
    if (!currentCar) return;
    RenewCurrentCar();
    if (!object->IsActiveInScene()) return; // it is filled anew when it comes back
    SetToCarLevelAndUpgrade();
    SetNickName(currentCar);
    favoriteFillObj->SetActive(currentCar->IsFav());
    if (Car3DModel* model = CurrentCarObj()) model->SetCar(*currentCar);
}

bool ViewCarStats::OffersToBuild() const { return unicarBuildButtonObj->IsActiveInScene(); }

// --- The stage

void ViewCarStats::SpawnCar(const Ptr<Car>& car, std::function<void()> onSpawned) {
    dragToRotateObject->SetRotationSpeed(0);
    stage->SpawnCar(car, [onSpawned](Car3DModel&) {
        if (onSpawned) onSpawned();
    });
}

Car3DModel* ViewCarStats::CurrentCarObj() const { return stage->Model(); }

void ViewCarStats::SetBackground(const Ptr<Car>& car) {
    SetBackground(MVManagers::instance->mvCarhandler->GetCarTag(car->carData->unicar()->Primary_tag));
}

void ViewCarStats::SetBackground(const CarTag& tag) { stage->SetBackground(tag); }

void ViewCarStats::SetCarTransparent() {
    Car3DModel* model = CurrentCarObj();
    if (!model) return;
    model->DisablePlates();
    model->SetToLayer(Layers::TransparentCar);
}

void ViewCarStats::SetCarOverrideColor(const Color& color) {
    if (Car3DModel* model = CurrentCarObj()) model->OverrideMaterialsToColor(color);
}

void ViewCarStats::SetCurrentCarColor(const CarColor& color) {
    if (Car3DModel* model = CurrentCarObj()) model->SetCarColor(color);
}

void ViewCarStats::SetCurrentCarPlate(const std::string& plate) {
    if (Car3DModel* model = CurrentCarObj()) model->SetPlate(plate);
}

void ViewCarStats::JumpCurrentCar() {
    if (Car3DModel* model = CurrentCarObj()) model->CarJump(true);
}

void ViewCarStats::JumpCurrentCarWithoutSound() {
    if (Car3DModel* model = CurrentCarObj()) model->CarJump(false);
}

void ViewCarStats::ResetCamera() { stage->ResetCamera(); }
void ViewCarStats::DisableCameras() { stage->DisableCameras(); }

// --- The sheet's movements

void ViewCarStats::PopIn() { sheet->PopIn(); }

void ViewCarStats::MoveOutUI() {
    backButtonObj->SetActive(false); // and the back key with it
    sheet->MoveOutUI();
}

void ViewCarStats::MoveInUI() {
    backButtonObj->SetActive(true);
    sheet->MoveInUI();
}

void ViewCarStats::PopFavoriteButton() {
    Object& button = *_favObj;
    Tweens::Scale(button, 1.2f, 0.05f).With(Ease::QuadIn).OnComplete([&button] {
        Tweens::Scale(button, 1, 0.1f).With(Ease::QuadOut);
    });
}

// --- The ways on

// The car list may have been fetched anew since the car was shown.
void ViewCarStats::RenewCurrentCar() {
    if (Ptr<Car> listed = Car::GetCarFromID(currentCar->carData->gsID())) currentCar = listed;
}

void ViewCarStats::Bttn_Back() {
    if (!object->IsActiveInScene()) return;
    if (auto action = onBackPress) action(); // a copy: it may set the next one
    TooltipsHandler::HideTooltips();
}

void ViewCarStats::Bttn_ShowLevelUpCar() {
    if (!carLevelUpObj || !currentCar || !object->IsActiveInScene()) return;
    TooltipsHandler::HideTooltips();
    RenewCurrentCar();
    carLevelUpObj->SetToCar(currentCar);
    carLevelUpObj->object->SetActive(true);
    object->SetActive(false);
}

void ViewCarStats::Bttn_ShowCustomizeCar() {
    if (!carWorkshopObj || !currentCar || !object->IsActiveInScene()) return;
    RenewCurrentCar();
    carWorkshopObj->SetActive(true);
    object->SetActive(false);
}

void ViewCarStats::DisableSecondaryScreen() {
    TooltipsHandler::HideTooltips(); // first: closing the level-up may show the next hint
    if (carWorkshopObj) carWorkshopObj->SetActive(false);
    object->SetActive(true);
    if (currentCar) {
        RenewCurrentCar();
        SetToCar(currentCar, true, true, true);
        if (Car3DModel* model = CurrentCarObj()) model->SetCar(*currentCar);
    }
    PopIn();
    if (carLevelUpObj) carLevelUpObj->object->SetActive(false);
}

// --- Explanations

static void ExplainInProfile(const std::string& text, Object& target, float offset) {
    TooltipsHandler::ShowTooltip(text, target).SetAnchor(ToolTipAnchor::TOP).SetOffset(offset).StartBriefly();
}

void ViewCarStats::Bttn_UpgradeCarDisabled() {
    Car::UpgradeIssue issue = currentCar->CanUpgradeUp();
    if (issue == Car::UpgradeIssue::MAXLEVEL)
        ExplainInProfile(Localized("car_at_max_level"), *maxLevelButton->object, 60);
    if (issue == Car::UpgradeIssue::PARTS)
        ExplainInProfile(Localized("not_enough_parts"), *upgradeButton->object, 60);
}

void ViewCarStats::Bttn_UnicarParts() {
    auto& progression = *MVManagers::instance->mvDriverProgressionManager;
    std::string level =
        MVCarHandler::GetWorkshopLevelString(progression.GetWorkshopLevelByUnicarIndex(currentUnicar->Index));
    ExplainInProfile(FillText(Localized("catalogue_requiredworkshop"), level, currentUnicar->GetName()),
                     *carLevel_unicar->object, 100);
}

void ViewCarStats::Bttn_CarParts() {
    ExplainInProfile(Localized("onboarding_upgrade4"), *carLevel_top->object, 100);
}
