#include "game/race/DizivUzerController.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Log.h"
#include "engine/core/time/Clock.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/assets/Assets.h"
#include "engine/splines/SplineFollower.h"
#include "engine/splines/SplineProjector.h"
#include "engine/ui/input/Input.h"
#include "engine/ui/input/Pointer.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/core/MVManagers.h"
#include "game/core/MVTimeHandler.h"
#include "game/core/settings/MVGraphicsHandler.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/core/sound/SoundSource.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/cars/Car.h"
#include "game/data/cars/CarAssets.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/cars/UniCar.h"
#include "game/data/collections/MVTrackManager.h"
#include "game/data/races/MVRace.h"
#include "game/data/races/Track.h"
#include "game/progression/toolbox/opening/ToolboxVisualizer.h"
#include "game/race/DizivUzerCamera.h"
#include "game/race/DizivuzerSound.h"
#include "game/race/RaceExits.h"
#include "game/race/SpecialRaceBase.h"
#include "game/race/car/CarController.h"
#include "game/race/car/Skidmarks.h"
#include "game/race/ghost/DizivUzerReplay.h"
#include "game/race/hud/DizivUzerUI.h"
#include "game/race/hud/ShowRaceOpponent.h"
#include "game/race/hud/StatSliders.h"
#include "game/race_org/list/MVRaceList.h"
#include "game/track/DizivUzerTrack.h"
#include "game/ui/MVMessage.h"
#include "game/ui/loading/MVSceneloader.h"

REGISTER_COMPONENT(DizivUzerController);

static constexpr float StepsASecond = 50;  // of real time, at any time scale
static constexpr float LongestTap = 0.35f; // real seconds

void DizivUzerController::HandOver(const Ptr<MVRace>& race, const Ptr<Car>& car, RaceType type) {
    currentRace = race;
    currentCar = car;
    currentRaceType = type;
    currentTrackVariant = race->GetTrackVariant();
    MVRaceList::currentRaceTag = race->GetTag(); // the cars' figures are for it
}

void DizivUzerController::ResetDizivuzerTracks() {
    currentRace = nullptr;
    currentCar = nullptr;
    currentRaceType = RaceType::TESTDRIVE;
    currentTrackVariant = TrackVariant::Normal;
    raceAfterTestDrive = "";
    Track::SetCurrentTrackVariant(TrackVariant::Normal);
}

const MVCarHandler& DizivUzerController::CarHandler() const {
    if (MVManagers::instance) return *MVManagers::instance->mvCarhandler;
    return *carHandlerTemplate->Root().Get<MVCarHandler>();
}

bool DizivUzerController::UseSlowmotion() {
    Ptr<GameSparksMetaSettings> settings = MVManagers::instance ? MVManagers::Settings() : nullptr;
    return !settings || settings->race.enable_slowdown;
}

bool DizivUzerController::CanCarCollide() const { return Clock::RealSeconds() > levelLoadTime + 0.5; }

Skidmarks* DizivUzerController::GetSkidController() const { return skidmarkController.Get(); }

void DizivUzerController::SetTimeScale(float value, bool setFixedTimeScale) {
    _currentTimeScale = value;
    if (setFixedTimeScale) Clock::SetStepLength(value / StepsASecond);
    ApplyTimeScale();
}

bool DizivUzerController::IsDriving() const {
    return IsRaceGoing() && !IsPaused() && !dizivUzerUI->IsCarShown();
}

Object* DizivUzerController::PlayersCar() const { return carController ? carController->object : nullptr; }
Object* DizivUzerController::Eye() const { return dizivUzerCamera ? dizivUzerCamera->object : nullptr; }
const Material& DizivUzerController::GhostMaterial() const { return raceReplay->GhostBodyMaterial(); }

void DizivUzerController::SetPause(bool set) {
    _isPaused = set;
    ApplyTimeScale();
}

// One may end while the other is still there.
void DizivUzerController::SetCovered(bool byToolbox, bool byReveal) {
    isToolboxShown = byToolbox;
    isRevealShown = byReveal;
    ApplyTimeScale();
}

// What covers the race needs the time, also while that is paused.
void DizivUzerController::ApplyTimeScale() {
    Clock::SetTimeScale(IsCovered() ? 1 : _isPaused ? 0 : _currentTimeScale);
}

// --- The set-up

void DizivUzerController::OnCreated() {
    instance = this;
    CurrentRace::instance = this;
    // One that opened while the scene was loading tells only of its end.
    isToolboxShown = MVMessage::instance && MVMessage::instance->toolboxVisualizer->IsCovering();
}

void DizivUzerController::OnStarted() {
    if (!currentRace) {
        InstantuateRace(currentTrackKey, 1, forceReverseRun);
        EnableTouchToAccelerate();
    } else {
        InstantuateRace(currentRace->track_key, currentRace->laps, currentRace->reversed);
        start.ChooseGhost();
        result.SetBestTimesFromRace();
    }
    dizivUzerUI->ShowRaceStartScreen();
}

void DizivUzerController::InstantuateRace(const std::string& trackKey, int rounds, bool reversed) {
    raceInProgress = true;
    carController->SetToCar(currentCar ? CarHandler().Get3DModelRefrence(*currentCar->carData)
                                       : fallbackCarVisuals->carModelkAdressablePath,
                            currentCar);
    GameVehicleTag trackTag = CarHandler().GetTrackVisuals(trackKey).GetTrackTag();
    if (currentCar) {
        raceSound->SetToCarSound(currentCar->carData->unicar()->Engine);
        SetStatsOfCar(currentRace ? trackTag : GameVehicleTag::Unknown);
    }
    reverseRun = reversed;
    laps.SetAmount(rounds);
    dizivUzerUI->statSliders->ShowStats();
    carController->SetCarStats(carTopSpeed, carsAcceleration, carHandling);
    if (currentCar)
        dizivUzerUI->topSpeedMultiplier =
            currentCar->GetManipulatedStat(Car::AttributeStats::MAXSPEED, trackTag) /
            carController->m_Topspeed * 3.6f;
    SetTimeScale(RaceTimeScale, true);
    currentTrackKey = trackKey;
    ChangeLevel(0);
}

void DizivUzerController::SetStatsOfCar(GameVehicleTag trackTag) {
    using Stats = Car::AttributeStats;
    carTopSpeed = topspeedCurve.At(currentCar->GetManipulatedStat(Stats::MAXSPEED, trackTag));
    carsAcceleration = accelerationCurve.At(currentCar->GetManipulatedStat(Stats::ACCELERATION, trackTag));
    carHandling = currentCar->GetManipulatedStat(Stats::HANDLING, trackTag);
}

void DizivUzerController::ChangeLevel(int dir) {
    auto& tracks = CarHandler().trackVisuals;
    auto key = [&](int index) -> auto& { return tracks.at(size_t(index))->trackKey; };
    int count = int(tracks.size()), index = 0;
    while (index < count && key(index) != currentTrackKey) ++index;
    index = ((index == count ? 0 : index) + dir + count) % count;
    if (!currentRace && MVManagers::instance && MVManagers::Settings()) {
        // On to the next one that players know of. When there is none, the present one stays.
        auto isKnown = [&] { return MVManagers::instance->mvTrackManager->GetTrackByKey(key(index)); };
        int tries = 0;
        for (; tries < count && !isKnown(); ++tries) index = (index + (dir < 0 ? count - 1 : 1)) % count;
        if (tries == count) return InstantiateCurrentLevelObj();
    }
    currentTrackKey = key(index);
    InstantiateCurrentLevelObj();
}

void DizivUzerController::InstantiateCurrentLevelObj() {
    levelLoadTime = Clock::RealSeconds();
    _countdownStarted = hasTrackFailed = false;
    if (currentLevelObj) currentLevelObj->object->Destroy();
    currentLevelObj = nullptr;
    Track::SetCurrentTrackVariant(currentTrackVariant);
    InstantiateLater(
        CarHandler().GetTrackVisuals(currentTrackKey).GetTrackAdressablePath(currentTrackVariant), *object,
        [this](Object& track) { SetCurrentLevelObj(track); }, [this] { hasTrackFailed = true; });
}

void DizivUzerController::SetCurrentLevelObj(Object& track) {
    if (currentLevelObj) currentLevelObj->object->Destroy(); // one that was asked for before
    currentLevelObj = track.Get<DizivUzerTrack>();
    PlayAmbience();
    AddSpecialRace();
    currentLevelObj->SetPathDirection(reverseRun);
    splineFollowRoad->SetSpline(currentLevelObj->roadPath.Get());
    carController->splineProjector->SetSpline(currentLevelObj->roadPath.Get());
    splineFollowOptimal->SetSpline(currentLevelObj->GetCurrentPath());
    startPos = currentLevelObj->StartPosition(reverseRun);
    startForward = currentLevelObj->StartDirection(reverseRun);
    if (auto& special = currentLevelObj->currentExtraRace) special->Instantiate(*this, *carController);
    ResetRace();
    currentLevelObj->SetLevelColliders(reverseRun);
    currentLevelObj->FlipObjectsOnXAxis(reverseRun);
    currentLevelObj->OverrideDirectionalLight(directionalLight.Get());
}

void DizivUzerController::PlayAmbience() {
    ambienceSound->Stop();
    MVSoundManager::SetVolume(*ambienceSound);
    ambienceSound->clip = currentLevelObj->ambienceSound;
    if (ambienceSound->clip) ambienceSound->Play();
}

void DizivUzerController::AddSpecialRace() {
    if (!currentRace || currentRace->special.empty()) return;
    const CarSpecialRace* special = CarHandler().GetSpecialRace(currentRace->special);
    if (auto parts = special ? special->specialRaceBase.LoadNow() : nullptr)
        currentLevelObj->InstantiateExtraRace(*parts, special->specialKey);
}

void DizivUzerController::ResetRace() {
    levelLoadTime = Clock::RealSeconds();
    obstacleHits.clear();
    topSpeedReached = 0;
    if (skidmarkController) skidmarkController->object->Destroy();
    skidmarkController = skidmarkControllerTemplate->Instantiate(object).Get<Skidmarks>();
    carController->SetWheelSkit(false, nullptr);

    Transform& car = carController->GetTransform();
    car.SetPosition(startPos);
    car.SetRotation(LookRotation(startForward));
    if (Object* intro = dizivUzerUI->showRaceStart->carParent.Get()) {
        Object* place = currentLevelObj->startCameraOverwrite.Get();
        intro->transform.SetPosition(place ? place->transform.Position() : startPos);
        intro->transform.SetRotation(LookRotation(startForward));
    }
    driver.Reset();
    auto& body = *carController->Get<RigidBody>();
    body.SetVelocity(Vec3(0));
    body.SetAngularVelocity(Vec3(0));
    carController->ResetCar();
    carController->ResetParticles();

    currentCarInputState = CarInputState::NONE;
    raceEnded = stopDriving = false;
    inCountDown = true;
    laps.Reset();
    dizivUzerUI->SetRaceTime(MVTimeHandler::FormatTime(0.0));
    if (auto& special = currentLevelObj->currentExtraRace) special->OnReset();
}

// --- From the first touch to the finish

void DizivUzerController::EnableTouchToAccelerate() {
    canTouchToAccellerate = true;
    if (dizivUzerUI->loadingObj) dizivUzerUI->loadingObj->SetActive(false);
    dizivUzerUI->showRaceStart->OnGhostReveived();
}

void DizivUzerController::OnPress() {
    StartCountdownByPressing();
    currentCarInputState = CarInputState::ACCELERATING;
}

void DizivUzerController::CheckTouch() {
    if (!currentRace && Input::WentDown(Key::Escape)) {
        Input::UseBack();
        _countdownStarted = false; // the next touch starts anew
        if (currentLevelObj) ResetRace();
        return;
    }
    bool isTouched = IsTouchedToDrive();
    if (canTouchToAccellerate && isTouched && currentCarInputState != CarInputState::ACCELERATING) OnPress();
    if (canTouchToAccellerate && !isTouched && currentCarInputState == CarInputState::ACCELERATING)
        OnRelease();
    if (currentCarInputState == CarInputState::NONE || inCountDown) carController->ResetCar();
    if (stopDriving) currentCarInputState = CarInputState::NOTACCELERATING;
}

// Before the start a short touch is meant for the button under it, as the opponent's card.
bool DizivUzerController::IsTouchedToDrive() {
    bool isTouched = !Input::Touches().empty() && !MVMessage::IsShowingPlayer() && !IsCovered();
    if (!isTouched || currentCarInputState != CarInputState::NONE) {
        stepsOnButton = 0;
        return isTouched;
    }
    const Object* touched = Pointer::Find(Input::Touches()[0].position);
    return !touched || !touched->GetInParents<PressTarget>() || ++stepsOnButton > LongestTap * StepsASecond;
}

void DizivUzerController::StartCountdownByPressing() {
    if (!currentLevelObj || std::exchange(_countdownStarted, true)) return;
    carController->SetCarGraphics(true);
    dizivUzerUI->showRaceStart->SetCloseupObj(false);
    carController->SetWheelSkit(true, GetSkidController());
    dizivUzerUI->ShowIngameRace(!currentRace);
    Start(start.WaitForLevel());
    if (currentRace) {
        countDownRoutine = Start(start.HandleCountDown());
        return;
    }
    StartRace();
    dizivUzerUI->SetIngameHeader(true);
    dizivUzerUI->EnableSpeedoMeter();
}

void DizivUzerController::StartRace() {
    std::string player = MVManagers::instance ? MVManagers::Backend().GetMyPlayerGSID() : "";
    raceReplay->RecordPlayer(*carController, player, currentCar ? currentCar->carData->gsID() : "");
    raceReplay->PlayGhostReplay();
    carController->carStartTime = Clock::Time();
    inCountDown = false;
    _raceDriftTime = _racePressTime = _raceTime = _raceTimeUnstopped = 0;
    driver.Start();
    carController->ResetParticles();
    if (auto& special = currentLevelObj->currentExtraRace) special->OnRaceStart();
}

void DizivUzerController::OnFixedStep() {
    UpdateSlowMotion();
    CheckTouch();
    if (!currentLevelObj) return;
    driver.AdvanceFollowers();
    CountTime();
    driver.Drive();
    laps.CountStep();
    if (carController->IsDrifting()) _raceDriftTime += Clock::StepLength() / Clock::TimeScale();
    dizivUzerCamera->UpdateCamera(driver.MoveDirection(), stopDriving);
}

void DizivUzerController::UpdateSlowMotion() {
    if (_isPaused || IsCovered() || !UseSlowmotion()) return;
    const CarController& car = *carController;
    bool isJumping = car.jumpTime > 0.05f && car.inSlowmotionTrigger;
    InSlowMotion = isJumping && car.CurrentSpeedRaw() > 5;
    FadingOutOfSlowMotion = InSlowMotion && car.jumpDeltaY < 0 && car.jumpTime > 0.75f;
    float target = InSlowMotion && !FadingOutOfSlowMotion ? 0.25f : RaceTimeScale;
    float rate = FadingOutOfSlowMotion ? 0.015f : InSlowMotion ? 0.075f : 0.1f;
    SetTimeScale(Lerp(_currentTimeScale, target, rate), true);
}

void DizivUzerController::CountTime() {
    if (inCountDown || _isPaused) return;
    float step = Clock::FrameTime();
    if (!raceEnded) {
        _raceTime += step;
        if (currentCarInputState == CarInputState::ACCELERATING) _racePressTime += step;
    }
    _raceTimeUnstopped += step;
}

void DizivUzerController::OnUpdate() {
    if (currentCarInputState == CarInputState::NONE || raceEnded) return;
    dizivUzerUI->SetRaceTime(MVTimeHandler::FormatTime(double(inCountDown ? 0 : GetRaceTime())));
}

void DizivUzerController::CarHitGoalLine() {
    if (raceEnded || !laps.IsGoalNext()) return;
    onPassRaceline.Raise(RoundsState::Last);
    EndRace();
}

void DizivUzerController::EndRace() {
    raceEnded = true;
    raceInProgress = false;
    float endTime = GetRaceTime();
    dizivUzerUI->SetRaceTime(MVTimeHandler::FormatTime(double(endTime)));
    DizivUzerReplay::SetRecordPlayerEndTime(endTime);
    if (!currentRace) return;
    canTouchToAccellerate = false;
    stopDriving = true;
    currentCarInputState = CarInputState::NOTACCELERATING;
    result.ParticipateInRaceGameSparks(endTime, Clamp01(_raceDriftTime / endTime),
                                       Clamp01(_racePressTime / endTime));
    result.ListEntrants(endTime);
    dizivUzerUI->ShowEndRace();
    dizivUzerUI->DisableSpeedoMeter();
    ss_raceOver->PlaySound();
}

void DizivUzerController::OnDestroyed() {
    Clock::SetTimeScale(1);
    Clock::SetStepLength(Clock::UsualStepLength);
    raceInProgress = false;
    MVGraphicsHandler::SetShadowDistance(MVGraphicsHandler::ShadowMode::NEAR);
}

// --- Test drives

void DizivUzerController::Bttn_ChangeLevel(int dir) {
    if (!currentLevelObj || !DizivUzerUI::CanLoadScene()) return;
    if (!MVSceneloader::instance) return ChangeLevel(dir);
    MVSceneloader::instance->ShowSceneLoad([race = Ref(this), dir] { race->ChangeLevel(dir); }, false, 0.1f);
    result.OnEndTestDriveLevel();
}

void DizivUzerController::Restart_Bttn() {
    if (!DizivUzerUI::CanLoadScene()) return;
    SetReversedRun(!forceReverseRun);
    Log::Plain(std::string("Reverse run: ") + (forceReverseRun ? "True" : "False"));
    if (!MVSceneloader::instance) return Scenes::Load("DizivUzer");
    MVSceneloader::instance->LoadSceneDisableBack(SCENES::DizivUzer); // the test drive has its own
    result.OnEndTestDriveLevel();
}

void DizivUzerController::EndTestDrive_bttn() {
    if (!DizivUzerUI::CanLoadScene()) return;
    result.OnEndTestDriveLevel();
    if (MVSceneloader::instance) RaceExits::EndTestDrive();
}
