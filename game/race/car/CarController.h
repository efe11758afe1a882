#pragma once
#include "engine/scene/Object.h"
#include "engine/scene/assets/Assets.h"
#include "game/core/Broadcasts.h"
#include "game/race/car/CarriedModel.h"
#include "game/race/car/StuckHelp.h"
#include "game/race/car/TyreEffects.h"
#include "game/track/RoadType.h"

class BoxCollider;
class Car3DModel;
class DizivUzerController;
class DizivUzerEffect;
class DizivuzerSound;
class RigidBody;
class Skidmarks;
class SplineProjector;
class WheelCollider;
class WheelSkid;
struct Car;

// The physical car of a race: what becomes of its inputs, from the grip of its tyres to jumps and landings.
// It carries the model that the player sees.
class CarController : public Component, public ITrackVariantChanged {
public:
    enum class CarDriveType { FrontWheelDrive, BackWheelDrive, FourWheelDrive };
    static constexpr int NoOfGears = 4;

    Ref<DizivUzerController> dizivUzerController;
    Ref<DizivuzerSound> dizivUzerSound;
    std::vector<Ref<WheelCollider>> m_WheelColliders; // front left, front right, rear left, rear right
    std::vector<Ref<WheelSkid>> wheelSkit;            // in the same order
    Ref<Object> standardColliders, monsterColliders;
    Ref<SplineProjector> splineProjector;
    Ref<Object> projectTransform; // the nearest place on the road
    Ref<Car3DModel> carModel;     // none until it has come

    float m_MaximumSteerAngle = 30; // degrees
    float m_Topspeed = 200;         // km/h
    float m_SteerHelper = 0;        // share of each turn that the velocity takes part in
    double carStartTime = 0;        // of the race, in game time
    double lastProjection = 0;      // on the road, 0 to 1
    bool inSlowmotionTrigger = false;
    float jumpTime = 0;   // seconds in the air
    float jumpDeltaY = 0; // how far it rose in the last step there

    // Brings the model; without a car it keeps its own look.
    void SetToCar(const AssetLink<Template>& carReference, Ptr<Car> toCar,
                  std::function<void()> onCarSet = {});
    void SetCarGraphics(bool set);
    // As the physics take them, up to 150.
    void SetCarStats(float topspeed, float acceleration, float handling);
    // One physics step. Steering runs from -1 to 1; the others from 0 to 1, the foot brake downwards.
    void Move(float steering, float accel, float footbrake, float handbrake);
    // Keeps the projection on the road near the race's follower.
    void MoveFollowSpline(double followPos, double followThreshold);
    void ResetCar();
    void ResetParticles();
    void SetWheelSkit(bool set, Skidmarks* controller);
    void SetWheelSkitOffsetAndWidth(float offset, float width);
    // It outlasts resets.
    void SetCenterOfMass(const Vec3& center);
    // Of the set that is switched on.
    const BoxCollider& BodyCollider() const;

    float ExtraLength() const;     // of the model, in lengths of the usual car
    float CurrentSpeed() const;    // mph
    float CurrentSpeedRaw() const; // m/s
    int CurrentGear() const { return m_GearNum; }
    float AccelInput() const { return accelInput; }
    float CurrentRPM() const; // the mean torque of the driven wheels
    float MaxRPM() const;     // their mean turns a minute
    bool IsDrifting() const;
    RoadType::RoadTypes CurrentRoadType() const { return _currentRoadType; }
    void SetRoadType(RoadType::RoadTypes type) { _currentRoadType = type; }
    // On its rear wheels only, as it leaves a ramp.
    bool IsTakingOff() const;

    void OnTrackVariantChanged() override { shownModel.SwitchLights(); }
    void OnStarted() override;
    void OnCollisionEnter(const Collision& collision) override;
    void OnTriggerEnter(Object& other) override;
    void OnTriggerExit(Object& other) override;

private:
    static constexpr float BelowAll = -99; // a jump's first step counts as rising

    // The steps of a move, in their order.
    void HelpSteering();
    void UpdateGrip();
    void Drive();
    void CapSpeed();
    void Brake(float handbrake);
    void GearChanging();
    void PressDown();
    void GainTorque();
    void UpdateJump();
    void Fly();
    void OnHitGround(float time);
    std::span<const Ref<WheelCollider>> DrivenWheels() const;

    CarDriveType m_CarDriveType = CarDriveType::FourWheelDrive;
    Vec3 m_CentreOfMassOffset{0, 0, 0};
    float m_TractionControl = 0, m_FullTorqueOverAllWheels = 0, m_ReverseTorque = 0, m_Downforce = 100;
    float m_BrakeTorque = 0; // without effect: races never use the foot brake
    float m_MaxHandbrakeTorque = 0;
    Vec3 driftVelocity{0, 0, 0};
    Ref<DizivUzerEffect> effect_Sparks;
    float inAirStability = 1, inAirSpeed = 10;
    float driftSoundThreshold = 0.2f;

    CarriedModel shownModel{*this};
    StuckHelp stuckHelp{*this};
    TyreEffects tyres{*this};

    Ref<RigidBody> m_Rigidbody;
    RoadType::RoadTypes _currentRoadType = RoadType::RoadTypes::NONE;
    float accelInput = 0, brakeInput = 0;
    int m_GearNum = 0;
    float m_CurrentTorque = 0;
    float m_OldRotation = 0; // degrees
    bool braketorque = false;
    float extremumBase = 0, asymptoteBase = 0; // of the sideways grip, without the share of a lifted finger
    float lastSteering = 0;                    // that share, not a steering angle
    float lastSpeed = 0;
    Vec3 lastVelocity{0, 0, 0};
    float _lastJumpY = BelowAll;

    SCENE_FIELDS(dizivUzerController, dizivUzerSound, m_WheelColliders, wheelSkit, standardColliders,
                 monsterColliders, splineProjector, projectTransform, m_CarDriveType, m_CentreOfMassOffset,
                 m_SteerHelper, m_TractionControl, m_FullTorqueOverAllWheels, m_ReverseTorque, m_BrakeTorque,
                 m_Downforce, driftVelocity, effect_Sparks, inAirStability, inAirSpeed, driftSoundThreshold)
};
ENUM_NAMES(CarController::CarDriveType, FrontWheelDrive, BackWheelDrive, FourWheelDrive)
