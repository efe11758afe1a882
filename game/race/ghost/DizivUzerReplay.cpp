#include "game/race/ghost/DizivUzerReplay.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/time/Clock.h"
#include "engine/render/Material.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/core/MVDebug.h"
#include "game/core/MVManagers.h"
#include "game/core/storage/LoadHelper.h"
#include "game/data/cars/Car.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/player/MVPlayerInventory.h"
#include "game/data/races/Track.h"
#include "game/race/SpecialRaceBase.h"
#include "game/race/car/CarController.h"
#include "game/track/DizivUzerTrack.h"
#include "game/visuals/cars/Car3DModel.h"
#include "game/visuals/cars/CarSpawner.h"
#include "game/visuals/decals/DecalHandler.h"
#include "game/visuals/items/InventoryItems.h"

REGISTER_COMPONENT(DizivUzerReplay);

static constexpr double Timeout = 10; // real seconds
static constexpr double SampleInterval = 0.06;
static constexpr int SamplesAfterFinish = 20;
static constexpr size_t UsualSamples = 4000; // of a race of several laps: room is made before the start

SpecialRaceBase* DizivUzerReplay::SpecialRace() const {
    DizivUzerTrack* track = dizivUzerController->currentLevelObj.Get();
    return track ? track->currentExtraRace.Get() : nullptr;
}

// --- Loading

std::string DizivUzerReplay::GenerateGhostName() {
    auto& race = DizivUzerController::currentRace;
    if (!race) return DizivUzerController::currentTrackKey + "_1.json";
    return race->track_key + "_" + std::to_string(race->laps) + (race->reversed ? "R" : "") +
           (race->special == "flash" ? "" : race->special) + ".json";
}

void DizivUzerReplay::StartCheckForTimeout(Ptr<Car> ghostPlayerCar) {
    ghostCar = std::move(ghostPlayerCar);
    ghostTimeoutTime = Clock::RealSeconds();
    ghostSkipped = false;
    checkForTimeout = true;
}

void DizivUzerReplay::GetGhost(const std::string& downloadID, Ptr<Car> ghostPlayerCar) {
    StartCheckForTimeout(std::move(ghostPlayerCar));
    MVManagers::Backend().ghosts->GetDownloadlinkForGhost(
        downloadID,
        WhileAlive(this,
                   [this](const std::string& file) {
                       if (auto ghost = LoadHelper::CastBytesToObject<Replay>(file))
                           return OnReceiveGhost(ghost);
                       MVDebug::Log("Error downloading ghost: it is no recording", MVLogType::GS, true);
                       GhostTimeout();
                   }),
        WhileAlive(this, &DizivUzerReplay::GhostTimeout));
}

void DizivUzerReplay::GetGhostFromFile(const std::string& fileName, Ptr<Car> ghostPlayerCar) {
    StartCheckForTimeout(std::move(ghostPlayerCar));
    LoadHelper::LoadBinaryFromAsset<Replay>(fileName, [self = Ref(this)](const Ptr<Replay>& ghost) {
        if (!ghost)
            MVDebug::Log("Could not load ghost, it is null", MVLogType::CAR, true);
        else if (self)
            self->OnReceiveGhost(ghost);
    });
}

void DizivUzerReplay::OnReceiveGhost(const Ptr<Replay>& receivedGhost) {
    checkForTimeout = false;
    if (ghostSkipped) return;
    MVDebug::Log("On Receive replay. Time: " + std::to_string(receivedGhost->endTime) +
                 " Car: " + receivedGhost->carID + " Player: " + receivedGhost->playerID);
    ghostReplay = receivedGhost;
    dizivUzerController->EnableTouchToAccelerate();
}

void DizivUzerReplay::GhostTimeout() {
    checkForTimeout = false;
    if (std::exchange(ghostSkipped, true)) return; // a download may fail after its time is over
    dizivUzerController->EnableTouchToAccelerate();
}

// --- Playing

void DizivUzerReplay::PlayGhostReplay() {
    if (!ghostReplay || !ghostCar) return;
    PlayReplay(dizivUzerController->CarHandler().Get3DModelRefrence(*ghostCar->carData), ghostReplay);
}

void DizivUzerReplay::PlayReplay(const AssetLink<Template>& carRefrence, Ptr<Replay> replay) {
    if (!carModel) SetCarModel(carRefrence);
    float timeScale = GetGhostTimeScale(ghostParticipant.Get(), *replay);
    playback.emplace(std::move(replay), timeScale, *replayTransform);
    Car3DModel::SetGhostOpacity(0); // until the next step tells: it starts where the player's car stands
}

float DizivUzerReplay::GetGhostTimeScale(const MVRace::Participant* entrant, const Replay& replay) {
    if (!entrant) return 1;
    float scale = entrant->fake ? replay.endTime / entrant->time : entrant->timeMultiplier.value_or(1);
    return IsFinite(scale) && scale > 0 ? scale : 1;
}

void DizivUzerReplay::SetCarModel(const AssetLink<Template>& carRefrence) {
    CarSpawner::SpawnCarModelRaw(carRefrence, *replaySpawnTransform,
                                 WhileAlive(this, &DizivUzerReplay::DressCarModel));
}

void DizivUzerReplay::DressCarModel(Car3DModel& model) {
    carModel = &model;
    Transform& place = model.GetTransform();
    model.object->SetParent(replayTransform.Get());
    place.SetLocalRotation(NoRotation);
    place.SetLocalPosition({0, -0.25f, -0.25f});
    model.SetListenForRotation(false);
    model.SetRotateWheelsBasedOnDistance(true);
    model.ScaleBy(2);
    if (ghostCar) model.SetCar(*ghostCar);
    model.SetGhostColor(ghostBodyMaterial, ghostDetailMaterial, ghostGlassMaterial, ghostAccessory,
                        ghostWheel);
    model.DisablePlates(); // their letters cannot fade
    for (auto& light : model.GetCarLightsOfType(CarLightType::BREAKLIGHT))
        light->object->SetActive(false); // no recording tells when it brakes
    if (Track::currentTrackVariant == TrackVariant::Night) model.SetShadowCastersEnabled(false);
    if (auto* special = SpecialRace()) special->OnSpawnGhost(model);
}

std::vector<AssetPtr<Material>> DizivUzerReplay::GhostMaterials() const {
    std::vector materials{ghostBodyMaterial, ghostDetailMaterial, ghostGlassMaterial, ghostAccessory,
                          ghostWheel};
    if (!ghostCar) return materials;
    const MVManagers& hub = *MVManagers::instance;
    for (const std::string& key : ghostCar->carData->accessories) {
        auto* sticker = dynamic_cast<const StickerInventoryItem*>(hub.mvPlayerinventory->GetAccessory(key));
        if (!sticker) continue;
        materials.push_back(MakeAsset<Material>(hub.decalHandler->colorDecalGhostShader));
        materials.back()->SetTexture("_ShadowTex", hub.decalHandler->GetDecal(sticker->stickerKey)->decalTex);
    }
    return materials;
}

void DizivUzerReplay::OnFixedStep() {
    if (playback)
        playback->Step(dizivUzerController->GetRaceTimeUnstopped(),
                       dizivUzerController->carController->GetTransform().Position(), carModel.Get(),
                       SpecialRace());
    if (checkForTimeout && Clock::RealSeconds() > ghostTimeoutTime + Timeout) GhostTimeout();
}

// --- Recording

void DizivUzerReplay::RecordPlayer(CarController& car, const std::string& playerID,
                                   const std::string& carID) {
    Stop(recordingRoutine);
    recordingRoutine = Start(RecordIE(&car, playerID, carID));
}

Routine DizivUzerReplay::RecordIE(Ref<CarController> car, std::string playerID, std::string carID) {
    auto& race = DizivUzerController::currentRace;
    recordedRaceID = race ? race->gsID() : "";
    playerRecording = Make<Replay>();
    playerRecording->playerID = playerID;
    playerRecording->carID = carID;
    playerRecording->positionList.reserve(UsualSamples);
    playerRecording->forwardList.reserve(UsualSamples);
    playerRecording->wheelforwardList.reserve(UsualSamples);
    playerRecording->timeStampList.reserve(UsualSamples);
    isRecording = true;
    uploadInformation.reset();
    nextSampleTime = Clock::Time();
    // The answer may come when the race is long left.
    if (MVManagers::instance) MVManagers::Backend().ghosts->onGhostWanted.Replace(SetUploadInformation);

    bool hasWheelHeight = false;
    while (dizivUzerController->IsRaceGoing() && dizivUzerController->currentLevelObj) {
        if (!hasWheelHeight && car->carModel && !car->carModel->carWheels.empty()) {
            playerRecording->wheelYOffset = car->carModel->carWheels[0]->transform.Position().y;
            hasWheelHeight = true;
        }
        co_await UntilNextSample();
        TakeSample(*car);
    }
    for (int i = 0; i < SamplesAfterFinish; ++i) {
        co_await UntilNextSample();
        TakeSample(*car);
    }
    isRecording = false;
    UploadReplay();
}

// What a frame has taken too long is taken off the next wait.
Seconds DizivUzerReplay::UntilNextSample() {
    nextSampleTime = std::max(nextSampleTime + SampleInterval, Clock::Time() + SampleInterval / 2);
    return {nextSampleTime - Clock::Time()};
}

void DizivUzerReplay::TakeSample(const CarController& car) {
    const Transform& place = car.GetTransform();
    const Car3DModel* model = car.carModel.Get();
    bool hasWheels = model && !model->carWheels.empty();
    playerRecording->positionList.emplace_back(place.Position());
    playerRecording->forwardList.emplace_back(place.Forward());
    playerRecording->wheelforwardList.push_back(hasWheels ? model->carWheels[0]->transform.LocalEuler().y
                                                          : 0);
    playerRecording->timeStampList.push_back(dizivUzerController->GetRaceTimeUnstopped());
    auto* special = SpecialRace();
    if (!special || !special->GetSpecialPositionAndForward()) return;
    playerRecording->specialForwardList.push_back(special->GetSpecialForward());
    playerRecording->specialPositionList.push_back(special->GetSpecialPosition());
}

void DizivUzerReplay::SetRecordPlayerEndTime(float endTime) {
    if (playerRecording) playerRecording->endTime = endTime;
}

void DizivUzerReplay::AddExtraEventTime() {
    if (isRecording) playerRecording->specialEventTime.push_back(dizivUzerController->GetRaceTimeUnstopped());
}

// --- Uploading

void DizivUzerReplay::SetUploadInformation(const GhostUploadInformation& information) {
    // A late answer must not send the run of another race.
    if (!playerRecording || information.raceID != recordedRaceID) return;
    uploadInformation = information;
    if (!isRecording) UploadReplay();
}

void DizivUzerReplay::UploadReplay() {
    if (!uploadInformation) return;
    MVDebug::Log("Upload replay now.", MVLogType::CAR);
    MVManagers::Backend().ghosts->UploadGhostFile(playerRecording->ToBytes(), *uploadInformation);
    uploadInformation.reset();
}

std::string DizivUzerReplay::SaveReplay() {
    playerRecording->carID = "ghostCar";
    playerRecording->playerID = "ghostPlayer";
    return GenerateGhostName();
}
