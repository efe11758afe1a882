#include "game/scanner/MVCamera.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/text/Culture.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "engine/ui/input/Input.h"
#include "game/backend/MVGameSparksAnalysis.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/backend/actions/NewCarRequests.h"
#include "game/backend/actions/ProgressionRequests.h"
#include "game/core/MVManagers.h"
#include "game/core/MVTimeHandler.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/core/sound/SoundSource.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/cars/Car.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/player/GSPlayer.h"
#include "game/data/player/MVXPHandler.h"
#include "game/data/races/MVOnboarding.h"
#include "game/progression/missions/MVShowMissions.h"
#include "game/scanner/MVSendPicture.h"
#include "game/scanner/reveal/ShowACar.h"
#include "game/scanner/reveal/ShowScannedCar.h"
#include "game/scanner/screen/CameraButton.h"
#include "game/scanner/screen/CameraScannerAimation.h"
#include "game/scanner/screen/ScannerControls.h"
#include "game/scanner/screen/ScannerGauge.h"
#include "game/scanner/screen/ScannerQuestions.h"
#include "game/scanner/screen/Viewfinder.h"
#include "game/ui/Cover.h"
#include "game/ui/MVMessage.h"
#include "game/ui/MVResources.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/loading/MVSceneloader.h"
#include "services/Services.h"

REGISTER_COMPONENT(MVCamera);

static bool HasNoPlaceForACar() {
    return MVCarHandler::GetCarListCount() >= MVManagers::Settings()->car_settings.GetMaxCars();
}

static bool IsFull() {
    const ScannerSlots& slots = MVManagers::MyPlayer()->scannerSlots;
    return slots.current >= float(slots.GetTotal());
}

static bool HasNoCharge() { return MVManagers::MyPlayer()->scannerSlots.current < 1; }

// The player has left: the car is in the garage, and its XP must not wait to be shown.
static void SkipReveal(const Car& car) {
    MVManagers::Backend().playerLoad->FallBehind();
    MVXPHandler::RemoveAllTempXP(car.carData->gsID());
}

void MVCamera::OnStarted() {
    instance = this;
    MVSoundManager::RespectMute();
    UpdatePowerSlots();
    MVManagers::Backend().progression->onScannerSlots.Add(this, [this] { UpdatePowerSlots(); });
    MVManagers::Backend().newCars->onSilence.Add(
        this, [](bool isSilent) { MVSceneloader::instance->ShowBackButton(isSilent); });
    MVManagers::Backend().progression->GetScannerSlots(
        WhileAlive(this, &MVCamera::CheckForEmptyCameraTooltip));
    showMissions->SetMissionButtonHighlight();
    showMissions->onSetMissionScreen.Add(this, [this](bool isOpen) { controls->SetAll(!isOpen); });
    viewfinder->Open(WhileAlive(this, &MVCamera::OnStartUp));
}

void MVCamera::OnStartUp() {
    ShowACar::GetShowScannedCar(); // made now, so that it begins without a hitch
    if (MVOnboarding::ShouldShowPostTooltip(MVOnboarding::PostOnboardingTooltips::CAMERA))
        controls->ShowTooltip(Localized("scanner_scan"), 110, {});
    lastTakePicture = Clock::Time() - 0.5;
}

void MVCamera::OnUpdate() {
    UpdateOrientation(Services::DeviceCamera().Orientation(), false);
    // A place may be bought, or a car scrapped, on top of this screen.
    if (garageButton->IsActive() != HasNoPlaceForACar()) ShowWhatAScanLacks();
    if (canTakePicture) viewfinder->HandleZoom();
    Get<Cover>()->SetEnabled(isScanning || currentOrientation != DeviceOrientation::Portrait);
}

void MVCamera::OnDestroyed() {
    if (!MVManagers::instance) return;
    if (auto& sender = MVManagers::instance->mvSendPicture) sender->FlagBreakSendPicture();
    if (!newCar) return;
    ShowACar::SetIsShowingCar(false);
    SkipReveal(*newCar);
}

void MVCamera::UpdateOrientation(DeviceOrientation orientation, bool force) {
    using enum DeviceOrientation;
    bool isAllowed = orientation == Portrait || orientation == LandscapeLeft || orientation == LandscapeRight;
    if (!force && (orientation == currentOrientation || !isAllowed || ShowACar::IsShowingCar())) return;
    currentOrientation = orientation;
    controls->TurnTo(orientation);
}

void MVCamera::UpdatePowerSlots() {
    refillButton->SetActive(!IsFull());
    ShowWhatAScanLacks();
    gauge->UpdatePowerSlots();
}

void MVCamera::ShowWhatAScanLacks() {
    garageButton->SetActive(HasNoPlaceForACar());
    if (HasNoPlaceForACar())
        cameraButton->SetGarageFull();
    else if (HasNoCharge())
        cameraButton->SetOutOfPower();
    else
        cameraButton->SetNormal();
}

void MVCamera::CheckForEmptyCameraTooltip() {
    if (HasNoPlaceForACar() || !HasNoCharge() || hasShownOutOfPower || ShowACar::IsShowingCar()) return;
    hasShownOutOfPower = true;
    TimeSpan toNext =
        MVManagers::MyPlayer()->scannerSlots.NextCharge() - MVManagers::Backend().GetCurrentTime();
    controls->ShowTooltip(FillText(Localized("scanner_empty"), MVTimeHandler::FormatTime(toNext)), 110, 3);
}

void MVCamera::Bttn_TakePicture() {
    if (!viewfinder->HasPermission()) {
        if (!MVMessage::IsShowingMessage()) ScannerQuestions::AskForPermission();
        return;
    }
    if (Clock::Time() - lastTakePicture < 1 || !canTakePicture) return;
    // It fires a moment after the tap, and another button may have been faster.
    if (showMissions->IsShowingMissions() || MVSceneloader::instance->IsLoading()) return;
    TooltipsHandler::HideTooltips();
    if (HasNoCharge()) return Bttn_Refill();
    if (HasNoPlaceForACar()) return Garage_bttn();
    if (!MVManagers::Backend().IsConnectedOrTell()) return;
    Shoot();
}

void MVCamera::Occupy() {
    Stop(recovery); // its end would fall into this scan
    controls->HideErrorMessage();
    isScanning = true;
    canTakePicture = false;
    controls->SetAll(false);
}

void MVCamera::Shoot() {
    Occupy();
    ++scans;
    hasFailed = false;
    lastTakePicture = Clock::Time();
    MVSoundManager::SetVolume(*sound_loading);
    sound_loading->Play();
    ss_ScanStart->PlaySound();
    cameraScannerAnimation->StartAnimation();
    viewfinder->TakePicture(WhileAlive(this, &MVCamera::Send));
}

void MVCamera::Send(const std::optional<Picture>& picture) {
    if (!picture) return OnScannerFail(Localized("scanner_error"), "", "scanner_error");
    auto onCar = [screen = Ref(this), scan = scans](const Ptr<Car>& car, const std::string&) {
        if (screen && screen->CanReveal(scan))
            screen->OnScannerDone(car);
        else
            SkipReveal(*car);
    };
    MVManagers::instance->mvSendPicture->SendPlatePicture(*picture, currentOrientation, onCar,
                                                          WhileAlive(this, &MVCamera::OnScannerFail));
    MVSceneloader::instance->ShowBackButton(true);
}

// After a time without an answer the player may have gone on to something else.
bool MVCamera::CanReveal(int scan) const {
    bool isBusy = showMissions->IsShowingMissions() || MVMessage::IsShowingMessage() ||
                  MVSceneloader::instance->IsLoading();
    return scan == scans && !(hasFailed && isBusy);
}

void MVCamera::OnScannerDone(const Ptr<Car>& car) {
    if (std::exchange(hasFailed, false)) Occupy();
    newCar = car;
    Start(ShowNewCar(1.1f));
    MVManagers::Backend().playerLoad->FallBehind();
    cameraScannerAnimation->EndAnimationSucessfull(sound_loading, {0, 0});
    UpdatePowerSlots();
}

Routine MVCamera::ShowNewCar(float wait) {
    MVSceneloader::instance->ShowBackButton(false);
    ShowACar::SetIsShowingCar(true);
    co_await Seconds(wait);
    for (int frame = 0; frame < 4; ++frame) co_await NextFrame();
    ShowACar::GetShowScannedCar().ShowCar(std::exchange(newCar, nullptr), true);
    co_await NextFrame();
    co_await Seconds(1);
    UpdateOrientation(DeviceOrientation::Portrait, true);
    cameraScannerAnimation->DisableAimObject();
}

void MVCamera::AfterScannedCar() {
    viewfinder->DropPicture();
    controls->SetAll(!showMissions->IsShowingMissions());
    Start(AfterScanWait());
}

Routine MVCamera::AfterScanWait() {
    co_await Seconds(0.5);
    showMissions->SetMissionButtonHighlight();
    isScanning = false;
    canTakePicture = true;
    CheckForEmptyCameraTooltip();
}

void MVCamera::OnScannerFail(const std::string& error, const std::string&, const std::string& errorKey) {
    sound_loading->Stop();
    hasFailed = true;
    Stop(recovery);
    recovery = Start(WaitOnFail(errorKey == "no_plate_found"));
    controls->ShowErrorMessage(error);
    cameraScannerAnimation->EndAnimationError();
    MVGameSparksAnalysis::ScannedACarError(errorKey);
}

// The message stays for slow readers, unless the next shot or a hint takes its place.
Routine MVCamera::WaitOnFail(bool wasNoCar) {
    co_await Seconds(1);
    viewfinder->DropPicture();
    controls->SetScanButton(true);
    MVSceneloader::instance->ShowBackButton(true);
    canTakePicture = true;
    co_await Seconds(0.75);
    controls->SetUpperButtons(true);
    controls->PopReadMore();
    isScanning = false;
    if (wasNoCar && MVOnboarding::ShouldShowPostTooltip(MVOnboarding::PostOnboardingTooltips::CAMERAFAIL))
        controls->ShowTooltip(Localized("scanner_fail"), 70, 3);
    else
        co_await Seconds(3);
    controls->HideErrorMessage();
}

void MVCamera::Bttn_TapBackground() {
    if (Input::Touches().size() == 1 && Input::Touches()[0].tapCount == 2) Bttn_TakePicture();
}

void MVCamera::Bttn_Refill() {
    if (MVMessage::IsShowingMessage() || !canTakePicture || IsFull()) return; // the gauge is always there
    if (HasNoPlaceForACar()) return Garage_bttn(); // else a charge would be paid for in vain
    if (!MVManagers::Backend().IsConnectedOrTell()) return;
    TooltipsHandler::HideTooltips();
    ScannerQuestions::Refill_Question();
}

void MVCamera::Garage_bttn() {
    if (MVMessage::IsShowingMessage() || !canTakePicture) return;
    TooltipsHandler::HideTooltips();
    Car::AskExtentGarage({});
}

void MVCamera::Bttn_Info() {
    if (!canTakePicture) return;
    TooltipsHandler::HideTooltips();
    ScannerQuestions::ShowHowToSpot(howToSpotSprite);
}

void MVCamera::Bttn_Missions() {
    if (!canTakePicture) return;
    TooltipsHandler::HideTooltips();
    showMissions->SetMissionsScreen(true);
}
