#include "game/race/car/CarController.h"
#include "engine/core/time/Clock.h"
#include "engine/physics/Collision.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/colliders/BoxCollider.h"
#include "engine/physics/wheels/WheelCollider.h"
#include "engine/splines/SplineProjector.h"
#include "game/race/DizivUzerCamera.h"
#include "game/race/DizivUzerController.h"
#include "game/race/DizivuzerSound.h"
#include "game/race/car/CarWheelParticles.h"
#include "game/race/car/DizivUzerEffect.h"
#include "game/race/car/Skidmarks.h"
#include "game/race/car/WheelSkid.h"
#include "game/track/DizivUzerTrack.h"
#include "game/track/props/loose/DizivUzerPhysicProp.h"
#include "game/track/props/reacting/DizivuzerTrackParticles.h"
#include "game/visuals/cars/Car3DModel.h"
#include <algorithm>
#include <glm/geometric.hpp>

REGISTER_COMPONENT(CarController);

static constexpr float MilesAnHour = 2.2369363f, KilometresAnHour = 3.6f; // in one unit a second

void CarController::OnStarted() {
    ResetCar();
    ResetParticles();
}

void CarController::ResetCar() {
    m_Rigidbody = Get<RigidBody>();
    m_Rigidbody->SetCenterOfMass(m_CentreOfMassOffset);
    m_GearNum = 0;
    inSlowmotionTrigger = false;
    m_MaxHandbrakeTorque = std::numeric_limits<float>::max();
    m_CurrentTorque = m_FullTorqueOverAllWheels * (1 - m_TractionControl);
    for (auto& wheel : m_WheelColliders) {
        wheel->SetBrakeTorque(0);
        wheel->SetMotorTorque(0);
    }
    shownModel.SwitchLights();
}

float CarController::ExtraLength() const { return carModel ? carModel->extraLength : 0; }

void CarController::SetToCar(const AssetLink<Template>& carReference, Ptr<Car> toCar,
                             std::function<void()> onCarSet) {
    shownModel.Bring(carReference, std::move(toCar), std::move(onCarSet));
}

void CarController::SetCarGraphics(bool set) {
    if (carModel) carModel->object->SetActive(set);
}

void CarController::ResetParticles() {
    for (auto& skid : wheelSkit)
        if (auto* particles = skid->wheelParticles.Get()) particles->ResetParticles();
}

void CarController::SetWheelSkit(bool set, Skidmarks* controller) {
    for (auto& skid : wheelSkit) {
        skid->SetSkitActive(set);
        if (controller) skid->SetSkidController(controller);
    }
}

void CarController::SetWheelSkitOffsetAndWidth(float offset, float width) {
    for (auto& skid : wheelSkit) {
        skid->SetWheelYoffset(offset);
        skid->SetExtraWidth(width);
    }
}

void CarController::SetCenterOfMass(const Vec3& center) {
    m_CentreOfMassOffset = center;
    m_Rigidbody->SetCenterOfMass(center);
}

const BoxCollider& CarController::BodyCollider() const {
    return *(standardColliders->IsActive() ? standardColliders : monsterColliders)
                ->Child(0)
                .Get<BoxCollider>();
}

float CarController::CurrentSpeedRaw() const { return m_Rigidbody ? m_Rigidbody->Speed() : 0; }
float CarController::CurrentSpeed() const { return CurrentSpeedRaw() * MilesAnHour; }

std::span<const Ref<WheelCollider>> CarController::DrivenWheels() const {
    std::span all(m_WheelColliders);
    if (m_CarDriveType == CarDriveType::FrontWheelDrive) return all.first(2);
    return m_CarDriveType == CarDriveType::BackWheelDrive ? all.last(2) : all;
}

float CarController::CurrentRPM() const {
    float sum = 0;
    for (auto& wheel : DrivenWheels()) sum += wheel->MotorTorque();
    return sum / float(DrivenWheels().size());
}

float CarController::MaxRPM() const {
    float sum = 0;
    for (auto& wheel : DrivenWheels()) sum += wheel->Rpm();
    return sum / float(DrivenWheels().size());
}

bool CarController::IsDrifting() const {
    float sum = 0;
    for (auto& skid : wheelSkit) sum += skid->intensity;
    return sum / float(wheelSkit.size()) > 0.6f;
}

void CarController::SetCarStats(float topspeed, float acceleration, float handling) {
    m_Topspeed = 20 + 230 * Clamp01(topspeed / 150);
    extremumBase = handling / 150 + 0.6f;
    asymptoteBase = handling / 150 + 0.5f;
    for (auto& wheel : m_WheelColliders) {
        FrictionCurve forward = wheel->ForwardFriction(), sideways = wheel->SidewaysFriction();
        forward.extremumValue = acceleration / 150 + 0.6f;
        forward.asymptoteValue = acceleration / 150 + 0.3f;
        forward.stiffness = acceleration / 600 + 0.8f;
        sideways.extremumValue = extremumBase;
        sideways.asymptoteValue = asymptoteBase;
        sideways.stiffness = handling / 200 + 0.85f;
        wheel->SetForwardFriction(forward);
        wheel->SetSidewaysFriction(sideways);
    }
}

void CarController::Move(float steering, float accel, float footbrake, float handbrake) {
    bool isCounting = dizivUzerController->inCountDown, isGoing = dizivUzerController->IsRaceGoing();
    bool isTestDrive = DizivUzerController::currentRaceType == DizivUzerController::RaceType::TESTDRIVE;
    if (!isCounting && accel > 0 && (isGoing || isTestDrive)) stuckHelp.PushUpSlope(*m_Rigidbody);

    if (carModel) shownModel.MoveWheels();

    steering = std::clamp(steering, -1.0f, 1.0f);
    accelInput = Clamp01(accel);
    brakeInput = -std::clamp(footbrake, -1.0f, 0.0f);
    handbrake = Clamp01(handbrake);
    if (carModel) shownModel.ShowBrakeLights();
    if (!isGoing && DizivUzerController::currentRace) {
        // Behind the finish it slides to a stop in a bend to the right.
        handbrake = 0.7f;
        if (CurrentSpeed() > 2)
            steering = 1;
        else
            m_MaximumSteerAngle = 20;
    }
    for (size_t front : {0, 1}) m_WheelColliders[front]->SetSteerAngle(steering * m_MaximumSteerAngle);

    if (!isCounting) stuckHelp.TurnFree();
    HelpSteering();
    UpdateGrip();
    Drive();
    CapSpeed();
    Brake(handbrake);
    GearChanging();
    PressDown();
    GainTorque();
    tyres.SetDriftSound(driftSoundThreshold);
    tyres.SetStartSmoke();
    UpdateJump();
    Vec3 velocity = m_Rigidbody->Velocity();
    if (carModel) carModel->SetCarVelocityAndAcceleration(velocity, velocity - lastVelocity);
    lastVelocity = velocity;
}

void CarController::HelpSteering() {
    float yaw = GetTransform().EulerAngles().y, turned = DeltaAngle(m_OldRotation, yaw);
    if (std::abs(turned) < 10)
        m_Rigidbody->SetVelocity(AngleAxis(turned * m_SteerHelper, Up) * m_Rigidbody->Velocity());
    m_OldRotation = yaw;
}

void CarController::UpdateGrip() {
    lastSteering = Lerp(lastSteering, 1 - accelInput, 0.1f);
    FrictionCurve sideways = m_WheelColliders[0]->SidewaysFriction();
    sideways.extremumValue = extremumBase + 0.5f * lastSteering;
    sideways.asymptoteValue = asymptoteBase + 0.5f * lastSteering;
    for (auto& wheel : m_WheelColliders) wheel->SetSidewaysFriction(sideways);
}

void CarController::Drive() {
    auto wheels = DrivenWheels();
    for (auto& wheel : wheels) wheel->SetMotorTorque(m_CurrentTorque / float(wheels.size()) * accelInput);
    if (brakeInput <= 0) return;
    for (auto& wheel : m_WheelColliders) {
        wheel->SetBrakeTorque(0);
        wheel->SetMotorTorque(-m_ReverseTorque * brakeInput);
    }
}

void CarController::CapSpeed() {
    float speed = CurrentSpeedRaw(), most = m_Topspeed / KilometresAnHour;
    auto slowTo = [&](float wanted) { m_Rigidbody->SetVelocity(m_Rigidbody->Velocity() * (wanted / speed)); };
    if (accelInput == 0 && speed > lastSpeed) { // also downhill
        slowTo(lastSpeed);
        speed = lastSpeed;
    }
    lastSpeed = speed;
    if (speed > most) slowTo(most);
    if (driftVelocity != Vec3(0))
        GetTransform().SetPosition(GetTransform().Position() + driftVelocity * Clock::FrameTime());
}

// However little it is pulled, the brake locks all wheels.
void CarController::Brake(float handbrake) {
    if (handbrake <= 0 && !braketorque) return;
    braketorque = handbrake > 0;
    for (auto& wheel : m_WheelColliders) wheel->SetBrakeTorque(braketorque ? m_MaxHandbrakeTorque : 0);
}

void CarController::GearChanging() {
    float share = CurrentSpeed() / m_Topspeed, band = 1.0f / NoOfGears;
    int gear = m_GearNum;
    if (gear > 0 && share < band * float(gear)) --m_GearNum;
    if (share > band * float(gear + 1) && gear < NoOfGears - 1) ++m_GearNum;
    if (m_GearNum != gear) dizivUzerSound->ShiftGear();
}

void CarController::PressDown() {
    float force = m_Downforce * CurrentSpeedRaw();
    m_Rigidbody->AddForce(jumpTime < 0.05f ? -GetTransform().Up() * force : -Up * 0.75f * force);
}

void CarController::GainTorque() {
    float gain = 20 * m_TractionControl * float(DrivenWheels().size());
    m_CurrentTorque = std::min(m_FullTorqueOverAllWheels, m_CurrentTorque + gain);
}

static bool IsInAir(const WheelSkid& skid) {
    return skid.IsInAir() || skid.currentRoadType == RoadType::RoadTypes::IN_AIR;
}

bool CarController::IsTakingOff() const {
    return inSlowmotionTrigger && wheelSkit[0]->IsInAir() && wheelSkit[1]->IsInAir() &&
           !wheelSkit[2]->IsInAir() && !wheelSkit[3]->IsInAir();
}

void CarController::UpdateJump() {
    // On a ramp the front wheels tell.
    size_t watched = inSlowmotionTrigger ? 2 : wheelSkit.size();
    if (std::all_of(wheelSkit.begin(), wheelSkit.begin() + std::ptrdiff_t(watched),
                    [](auto& skid) { return IsInAir(*skid); }))
        return Fly();
    if (jumpTime > 0.4f) OnHitGround(jumpTime);
    jumpTime = jumpDeltaY = 0;
    _lastJumpY = BelowAll;
    m_Rigidbody->SetAngularDrag(0.05f);
}

void CarController::Fly() {
    DizivUzerTrack* track = dizivUzerController->currentLevelObj.Get();
    float speed = CurrentSpeedRaw();
    if (track && track->boostCarsInJumps && IsTakingOff() && jumpTime == 0 && speed > 5 && speed < 20)
        m_Rigidbody->AddForce((GetTransform().Forward() * 150000.0f + Vec3(0, 75000, 0)) *
                              (ExtraLength() + 0.2f));

    jumpTime += Clock::FrameTime();
    jumpDeltaY = GetTransform().Position().y - _lastJumpY;
    _lastJumpY = GetTransform().Position().y;

    // It turns back upright, seen from where it will be turned to soon.
    Vec3 spin = m_Rigidbody->AngularVelocity();
    float longer = ExtraLength() + 1,
          turn = glm::length(spin) * Degrees * inAirStability * longer / inAirSpeed;
    Vec3 up = AngleAxis(turn, spin) * GetTransform().Up();
    m_Rigidbody->AddTorque(glm::cross(up, Up) * inAirSpeed * inAirSpeed * longer);
    m_Rigidbody->SetAngularDrag(std::clamp(2 * jumpTime + 0.25f, 0.0f, 2.0f));
}

void CarController::OnHitGround(float time) {
    dizivUzerSound->PlayImpact(DizivUzerPhysicProp::ImpactType::CAR_CRASH);
    m_Rigidbody->SetAngularVelocity(Vec3(0));
    effect_Sparks->EmitFrom(GetTransform().Position(), GetTransform().Up());
    float amount = std::min(time, 0.5f);
    dizivUzerController->dizivUzerCamera->StartShake(amount, 2 * amount);
}

void CarController::OnCollisionEnter(const Collision& collision) {
    if (IsTakingOff() && jumpTime < 0.5f && CurrentSpeedRaw() > 5) return;
    if (!dizivUzerController->CanCarCollide()) return;
    if (!collision.contacts.empty())
        effect_Sparks->EmitFrom(collision.contacts[0].point, collision.contacts[0].normal);
    dizivUzerController->dizivUzerCamera->StartShake(0.75f, 0.35f);
    if (auto* prop = collision.object->Get<DizivUzerPhysicProp>())
        prop->Touch();
    else
        dizivUzerSound->PlayImpact(DizivUzerPhysicProp::ImpactType::CAR_CRASH);
}

void CarController::OnTriggerEnter(Object& other) {
    if (other.tag == "GoalLine") dizivUzerController->CarHitGoalLine();
    if (other.tag == "Slowmotion") inSlowmotionTrigger = true;
    if (other.tag != "RaceTrigger") return;
    if (auto* particles = other.Get<DizivuzerTrackParticles>())
        particles->PlayParticles(CurrentSpeedRaw(), GetTransform(), lastProjection);
}

void CarController::OnTriggerExit(Object& other) {
    if (other.tag == "Slowmotion") inSlowmotionTrigger = false;
}

void CarController::MoveFollowSpline(double followPos, double followThreshold) {
    splineProjector->ComputeNow();
    double percent =
        std::min(std::max(splineProjector->Percent(), followPos - 2 * followThreshold), followPos);
    bool hasJumped = std::abs(percent - lastProjection) > 0.1 && std::abs(percent - lastProjection + 1) > 0.1;
    if (hasJumped) {
        double from = lastProjection - 0.1, to = lastProjection + 0.1;
        percent = splineProjector->GetSpline()->Project(GetTransform().Position(), from < 0 ? from + 1 : from,
                                                        to > 1 ? to - 1 : to);
    }
    if (percent != splineProjector->Percent()) splineProjector->SetPercent(percent);
    lastProjection = splineProjector->Percent();
}
