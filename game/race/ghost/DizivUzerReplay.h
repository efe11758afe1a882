#pragma once
#include "engine/render/Material.h"
#include "engine/scene/assets/Assets.h"
#include "game/backend/actions/GhostRequests.h"
#include "game/data/races/MVRace.h"
#include "game/race/DizivUzerController.h"
#include "game/race/ghost/GhostPlayback.h"

class Material;

// Fetches the ghost to race against and shows it; records the player's own run and uploads it.
class DizivUzerReplay : public Component {
public:
    static constexpr int CallbackOrder = DizivUzerController::CallbackOrder + 1; // after the race's time

    Ref<DizivUzerController> dizivUzerController;
    Ptr<MVRace::Participant> ghostParticipant; // none: nobody to race against

    // Either ends by enabling the touch, after ten seconds without a ghost.
    void GetGhost(const std::string& downloadID, Ptr<Car> ghostPlayerCar);
    void GetGhostFromFile(const std::string& fileName, Ptr<Car> ghostPlayerCar);
    // Of the recording that ships with the game, for the race to come.
    static std::string GenerateGhostName();

    void PlayGhostReplay();
    void PlayReplay(const AssetLink<Template>& carRefrence, Ptr<Replay> replay);
    Car3DModel* GetCar3DModel() const { return carModel.Get(); }
    const Material& GhostBodyMaterial() const { return *ghostBodyMaterial; }
    // With that of the sticker that the rival's car wears.
    std::vector<AssetPtr<Material>> GhostMaterials() const;
    // Plays the recording so fast that it ends at the time that the entrant is listed with.
    static float GetGhostTimeScale(const MVRace::Participant* entrant, const Replay& replay);

    void RecordPlayer(CarController& car, const std::string& playerID, const std::string& carID);
    // Of the present recording, in real seconds.
    static void SetRecordPlayerEndTime(float endTime);
    // Special races call it at their event, for their ghosts to show it too.
    void AddExtraEventTime();

    // An address for the run that was recorded last, which is uploaded once it is complete.
    static void SetUploadInformation(const GhostUploadInformation& information);
    // Marks the recording as one that ships with the game, and tells its name.
    static std::string SaveReplay();
    static const Ptr<Replay>& PlayerRecording() { return playerRecording; }
    static bool IsRecording() { return isRecording; }

    void OnFixedStep() override;

private:
    void StartCheckForTimeout(Ptr<Car> ghostPlayerCar);
    void OnReceiveGhost(const Ptr<Replay>& receivedGhost);
    void GhostTimeout();
    void SetCarModel(const AssetLink<Template>& carRefrence);
    void DressCarModel(Car3DModel& model);
    SpecialRaceBase* SpecialRace() const;

    Routine RecordIE(Ref<CarController> car, std::string playerID, std::string carID);
    Seconds UntilNextSample();
    void TakeSample(const CarController& car);
    static void UploadReplay();

    // They outlive the scene: the address for the last run may still be on its way.
    static inline Ptr<Replay> playerRecording;
    static inline std::string recordedRaceID;
    static inline bool isRecording = false;
    static inline std::optional<GhostUploadInformation> uploadInformation; // waits for the recording's end

    Ref<Object> replayTransform, replaySpawnTransform; // the ghost's holder, and where its model is made
    AssetPtr<Material> ghostBodyMaterial, ghostDetailMaterial, ghostGlassMaterial, ghostAccessory, ghostWheel;

    Ptr<Car> ghostCar;
    Ptr<Replay> ghostReplay;
    Ref<Car3DModel> carModel;
    std::optional<GhostPlayback> playback;
    bool checkForTimeout = false, ghostSkipped = false;
    double ghostTimeoutTime = 0; // real time
    RoutineHandle recordingRoutine;
    double nextSampleTime = 0;

    SCENE_FIELDS(dizivUzerController, replayTransform, replaySpawnTransform, ghostBodyMaterial,
                 ghostDetailMaterial, ghostGlassMaterial, ghostAccessory, ghostWheel)
};
