#pragma once
#include "engine/core/Event.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/math/Curve.h"
#include "engine/scene/assets/Template.h"
#include "game/core/Broadcasts.h"
#include "game/data/Enums.h"
#include "game/data/races/CurrentRace.h"
#include "game/race/RaceDriver.h"
#include "game/race/RaceLaps.h"
#include "game/race/RaceRehearsal.h"
#include "game/race/RaceResult.h"
#include "game/race/RaceStart.h"

class AudioSource;
class CarController;
class CarVisuals;
class DizivUzerCamera;
class DizivUzerReplay;
class DizivUzerTrack;
class DizivUzerUI;
class DizivuzerSound;
class MVCarHandler;
class Skidmarks;
class SoundSource;
class SplineFollower;
struct Car;
struct MVRace;

// Runs a race, or a test drive when no race was handed over: builds the track, waits for the first touch, has
// the car driven, counts laps and times, and leads on to the results.
class DizivUzerController : public Component,
                            public CurrentRace,
                            public IShowToolbox,
                            public IShowScannedCar {
public:
    enum class RaceType { TESTDRIVE, NORMAL, QUICK };
    enum class CarInputState { NONE, ACCELERATING, NOTACCELERATING };
    enum class RoundsState { Regular, SecondLast, Last };

    static constexpr int CallbackOrder = -30; // the first one in a physics step
    // Game time runs so much faster in a race; times are shown and sent in real seconds.
    static constexpr float RaceTimeScale = 1.5f;

    static inline Ref<DizivUzerController> instance;
    static inline bool raceInProgress = false;

    // Handed over by other screens before the scene loads, and kept from scene to scene.
    static inline Ptr<MVRace> currentRace; // none: a test drive
    static inline Ptr<Car> currentCar;
    static inline RaceType currentRaceType = RaceType::TESTDRIVE;
    static inline std::string currentTrackKey = "city0";
    static inline TrackVariant currentTrackVariant = TrackVariant::Normal;
    static inline bool forceReverseRun = false;   // of test drives
    static inline std::string raceAfterTestDrive; // id of the race whose list of cars led there
    static void HandOver(const Ptr<MVRace>& race, const Ptr<Car>& car, RaceType type = RaceType::NORMAL);
    // For every way out of the race. Test drives go on with the same track and direction.
    static void ResetDizivuzerTracks();

    // The number on the screen: 3, 2, 1, and 0 as the race starts.
    Event<int> onCountDown;
    // The start line is crossed.
    Event<RoundsState> onPassRaceline;

    Ref<DizivUzerCamera> dizivUzerCamera;
    Ref<DizivUzerUI> dizivUzerUI;
    Ref<DizivUzerReplay> raceReplay;
    Ref<DizivuzerSound> raceSound;
    Ref<CarController> carController;
    Ref<SplineFollower> splineFollowRoad, splineFollowOptimal; // ahead of the car
    Ref<SoundSource> ss_raceOver, ss_lapOver, ss_countDown, ss_countDownGo;

    Ref<DizivUzerTrack> currentLevelObj; // the track, once it is there
    bool hasTrackFailed = false;         // it cannot be loaded, and the scene loader leads away
    CarInputState currentCarInputState = CarInputState::NONE;
    bool reverseRun = false;
    bool inCountDown = true; // held at the start
    bool InSlowMotion = false, FadingOutOfSlowMotion = false;
    RaceLaps laps{*this};
    Vec3 startPos{0, 0, 0}, startForward{0, 0, 1};
    float carTopSpeed = 50, carsAcceleration = 50, carHandling = 50; // as the physics take them
    OrderedMap<ObstacleType, int> obstacleHits;
    int topSpeedReached = 0;

    const MVCarHandler& CarHandler() const;
    Skidmarks* GetSkidController() const;
    bool IsRaceGoing() const { return !raceEnded; }
    bool IsReversedRun() const override { return reverseRun; }
    bool IsDriving() const override;
    bool HasTrack() const override { return bool(currentLevelObj); }
    bool HasTrackFailed() const override { return hasTrackFailed; }
    Object* PlayersCar() const override;
    Object* Eye() const override;
    const Material& GhostMaterial() const override;
    void Rehearse() const override { RaceRehearsal::Draw(); }
    bool HasCountdownStarted() const { return _countdownStarted; }
    bool IsPaused() const { return _isPaused; }
    // True until the backend has said otherwise.
    static bool UseSlowmotion();
    // Real seconds, as long as there is no slow motion.
    float GetRaceTime() const { return _raceTime / RaceTimeScale; }
    // Goes on after the finish.
    float GetRaceTimeUnstopped() const { return _raceTimeUnstopped / RaceTimeScale; }
    float GetRaceDriftTime() const { return _raceDriftTime; }
    // Not while the car is being set on the track.
    bool CanCarCollide() const;

    void SetPause(bool set);
    // With setFixedTimeScale the steps stay 50 a real second.
    void SetTimeScale(float value, bool setFixedTimeScale);
    void SetReversedRun(bool set) { forceReverseRun = reverseRun = set; }
    void SetTopSpeed(float topSpeed) { topSpeedReached = std::max(topSpeedReached, int(topSpeed)); }
    // The race may begin: there is a ghost, or none will come.
    void EnableTouchToAccelerate();
    void StartRace();
    void ChangeLevel(int dir);

    void CarHitGoalLine();
    void CarHitObstacle(ObstacleType obstacleType) { ++obstacleHits[obstacleType]; }

    void OnPress();
    void OnRelease() { currentCarInputState = CarInputState::NOTACCELERATING; }
    void Bttn_ChangeLevel(int dir);
    void Restart_Bttn();
    void EndTestDrive_bttn();
    void CheckForSharpCorner() { driver.CheckForSharpCorner(); }

    void OnShowToolbox(bool enable) override { SetCovered(!enable, isRevealShown); }
    void OnShowScannedCar(bool enable) override { SetCovered(isToolboxShown, !enable); }

    void OnCreated() override;
    void OnStarted() override;
    void OnFixedStep() override;
    void OnUpdate() override;
    void OnDestroyed() override;

private:
    void InstantuateRace(const std::string& trackKey, int rounds, bool reversed);
    void SetStatsOfCar(GameVehicleTag trackTag);
    void InstantiateCurrentLevelObj();
    void SetCurrentLevelObj(Object& track);
    void PlayAmbience();
    void AddSpecialRace();
    void ResetRace();

    void UpdateSlowMotion();
    void CheckTouch();
    bool IsTouchedToDrive();
    void CountTime();
    void StartCountdownByPressing();
    void EndRace();
    // By something that needs the usual time.
    void SetCovered(bool byToolbox, bool byReveal);
    void ApplyTimeScale();
    bool IsCovered() const { return isToolboxShown || isRevealShown; }

    RaceDriver driver{*this};
    RaceStart start{*this};
    RaceResult result{*this};

    AssetPtr<Template> carHandlerTemplate;   // for when there is no hub
    AssetPtr<CarVisuals> fallbackCarVisuals; // for when there is no car
    AssetPtr<Template> skidmarkControllerTemplate;
    Ref<Object> directionalLight;
    Ref<AudioSource> ambienceSound;
    Curve topspeedCurve, accelerationCurve; // from a car's stat to the physics' one

    float _currentTimeScale = RaceTimeScale;
    bool _isPaused = false, isToolboxShown = false, isRevealShown = false;
    bool canTouchToAccellerate = false, _countdownStarted = false;
    bool raceEnded = false, stopDriving = false;
    int stepsOnButton = 0;                                           // since the touch has begun
    float _raceTime = 0, _raceTimeUnstopped = 0, _racePressTime = 0; // game seconds
    float _raceDriftTime = 0;                                        // real seconds
    double levelLoadTime = -1;                                       // real time
    Ref<Skidmarks> skidmarkController;
    RoutineHandle countDownRoutine;

    SCENE_FIELDS(dizivUzerCamera, dizivUzerUI, raceReplay, raceSound, carController, splineFollowRoad,
                 splineFollowOptimal, ss_raceOver, ss_lapOver, ss_countDown, ss_countDownGo,
                 carHandlerTemplate, fallbackCarVisuals, skidmarkControllerTemplate, directionalLight,
                 ambienceSound, topspeedCurve, accelerationCurve)
    SCENE_OPERATIONS(OnPress, OnRelease, Bttn_ChangeLevel, Restart_Bttn, EndTestDrive_bttn,
                     CheckForSharpCorner)
};
