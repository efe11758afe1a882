#include "game/scanner/reveal/ShowScannedCar.h"
#include "engine/animation/Animator.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Broadcast.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "game/core/Broadcasts.h"
#include "game/core/sound/SoundSource.h"
#include "game/data/cars/Car.h"
#include "game/data/player/MVXPHandler.h"
#include "game/garage/Scrapping.h"
#include "game/garage/profile/CarStage.h"
#include "game/garage/profile/ViewCarStats.h"
#include "game/scanner/MVCamera.h"
#include "game/scanner/reveal/RevealHighlights.h"
#include "game/scanner/reveal/RevealPicture.h"
#include "game/scanner/reveal/ShowACar.h"
#include "game/ui/MVResources.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/resources/XPBar.h"
#include "game/visuals/cars/Car3DModel.h"
#include "game/visuals/cars/motion/MoveRotateByAmount.h"

REGISTER_COMPONENT(ShowScannedCar);

using enum ShowScannedCar::ShowScannedCarState;

static constexpr size_t ArrivedPlacement = 1, ProfilePlacement = 2;
static constexpr float RoomToLean = 26; // centimetres between a car and the floor

void ShowScannedCar::OnCreated() {
    showACar->onScrapCar.Add(this, [this] { ScrapCar(); });
    showACar->carStats->SetBackButtonFunction([this] {
        if (Clock::Time() > closedAt + 1 && !MVSceneloader::instance->IsLoading()) EndShowCar();
    });
}

// A scene change in the middle must leave nothing waiting for the end.
void ShowScannedCar::OnDestroyed() {
    bool hasSuccessor = ShowACar::instance && ShowACar::instance != showACar;
    if (!_isShowing || hasSuccessor) return;
    ShowACar::SetIsShowingCar(false);
    if (MVResources::instance) MVResources::instance->xpBar->ShowXPBar(false);
    if (currentNewCar) MVXPHandler::RemoveAllTempXP(currentNewCar->carData->gsID());
}

void ShowScannedCar::SetBackgroundCanvas(const AssetPtr<Texture>& image) {
    if (image) picture->SetBackground(image);
}

void ShowScannedCar::ShowCar(const Ptr<Car>& car, bool showScrapArea) {
    showACar->object->SetActive(false); // the camera is to begin at its first place, not to travel there
    showACar->object->SetActive(true);
    _isShowing = true;
    currentNewCar = car;
    currentShowScannedCarState = INTRO;
    TooltipsHandler::HideTooltips();
    ss_ScanSuccessful->PlaySound();
    _screen_Overlay->SetActive(false);
    picture->Begin();
    highlights->SetToCar(*car->carData);

    ViewCarStats& profile = *showACar->carStats;
    profile.object->SetActive(false);
    profile.SetToCar(car, false, false, showScrapArea);
    profile.SetBackground(car);
    carAnimator->SetEnabled(true);
    carAnimator->Trigger("Start");
    carAnimator->Advance(0.001f);
    profile.SpawnCar(car, [this] { FollowDriveIn(*showACar->carStats->CurrentCarObj()); });
}

void ShowScannedCar::FollowDriveIn(Car3DModel& model) {
    if (!carAnimator->IsEnabled()) return;
    const Renderer& body = model.GetCarBodyRenderer();
    // The lower a car is, the stiffer are its springs: else it would dip into the floor.
    float lean = std::min(body.MeshBounds().Min().y / RoomToLean, 1.0f);
    body.object->Add<MoveRotateByAmount>().SetTransforms(carPosition.Get(), carPosition.Get(), lean);
    for (Object* wheel : model.GetAllWheels())
        wheel->Add<MoveRotateByAmount>().SetTransforms(nullptr, wheelRotation.Get());
}

// What lies below makes room, and comes back at the end.
static void TellOthers(bool areShown) { Broadcast(&IShowScannedCar::OnShowScannedCar, false, areShown); }

void ShowScannedCar::DisableMVCamera() {
    cameraDisable.Raise();
    picture->Cover();
    picture->SetCameraPlacement(ArrivedPlacement);
    TellOthers(false);
}

// From now on the car is free to hop.
void ShowScannedCar::CarDriveInDone() {
    carAnimator->SetEnabled(false);
    for (auto* follower : showACar->carStats->stage->Turntable().GetAllInChildren<MoveRotateByAmount>())
        follower->Destroy();
}

void ShowScannedCar::ShowFirstScanOfTheDay() {
    _screen_Overlay->SetActive(true);
    if (currentNewCar->carData->xp.firstTodayXP == 0) return ShowBanner();
    currentShowScannedCarState = FIRSTSCANOFTHEDAY;
    highlights->ShowFirstScan(*currentNewCar->carData);
}

void ShowScannedCar::ShowBanner() {
    currentShowScannedCarState = NEWUNICAR;
    if (currentNewCar->carData->xp.unicarXP != 0)
        highlights->ShowNewUnicar(*currentNewCar->carData);
    else
        highlights->ShowNoHighlight();
}

void ShowScannedCar::ContinueShowScannedCar() {
    if (currentShowScannedCarState == NEWUNICAR) {
        highlights->HideBanner();
        ShowProfile();
    } else if (currentShowScannedCarState == FIRSTSCANOFTHEDAY) {
        highlights->HideFirstScan();
        if (currentNewCar->carData->xp.unicarXP != 0)
            ShowBanner();
        else
            ShowProfile();
    }
}

void ShowScannedCar::ShowProfile() {
    currentShowScannedCarState = PROFILE;
    picture->SetCameraPlacement(ProfilePlacement);
    _screen_Overlay->SetActive(false);
    showACar->carStats->object->SetActive(true);
    showACar->carStats->PopIn();
}

void ShowScannedCar::EndShowCar() {
    Tweens::Cancel(*this);
    Tweens::Cancel(*highlights);
    MVResources::instance->xpBar->ShowXPBar(false);
    ShowACar::SetIsShowingCar(false);
    if (!ShowACar::HasCarsInQueue()) return Close();
    picture->Freeze();
    ShowACar::ShowNextCar();
}

void ShowScannedCar::Close() {
    closedAt = Clock::Time();
    TellOthers(true);
    if (auto onClose = std::exchange(showACar->OnCloseShowACar, nullptr)) return onClose();
    MVSceneloader& loader = *MVSceneloader::instance;
    if (loader.CurrentScene() == SCENES::MVCarList) return loader.LoadScene(SCENES::MVCarList);
    loader.ShowSceneLoad(WhileAlive(this, &ShowScannedCar::DisableShowScannedCars), true, 0.2f);
}

void ShowScannedCar::DisableShowScannedCars() {
    if (ShowACar::IsShowingCar()) return; // another car has come while the cover went down
    _isShowing = false;
    showACar->carStats->stage->RemoveCar();
    showACar->object->SetActive(false);
    picture->End();
    if (MVCamera::instance) MVCamera::instance->AfterScannedCar();
    onClosed.Raise();
}

void ShowScannedCar::ScrapCar() {
    if (!currentNewCar || currentShowScannedCarState != PROFILE) return;
    std::string id = currentNewCar->carData->gsID();
    auto leave = WhileAlive(this, [this, car = currentNewCar] {
        if (currentNewCar != car) return;
        currentNewCar = nullptr;
        Tweens::Call(this, 1.5f, [this] { EndShowCar(); });
    });
    Scrapping::Ask(id, [=] {
        if (Scrapping::Scrap(id)) leave();
    });
}
