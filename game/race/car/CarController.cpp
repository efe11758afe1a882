#include "game/race/car/CarController.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/time/Clock.h"
#include "engine/physics/Collision.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/colliders/BoxCollider.h"
#include "engine/physics/wheels/WheelCollider.h"
#include "engine/splines/SplineProjector.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/race/DizivUzerCamera.h"
#include "game/race/DizivUzerController.h"
#include "game/race/DizivuzerSound.h"
#include "game/race/Track.h"
#include "game/race/car/CarWheelParticles.h"
#include "game/race/car/DizivUzerEffect.h"
#include "game/race/car/Skidmarks.h"
#include "game/race/car/WheelSkid.h"
#include "game/race/props/loose/DizivUzerPhysicProp.h"
#include "game/race/props/reacting/DizivuzerTrackParticles.h"
#include "game/race/track/DizivUzerTrack.h"
#include "game/shell/MVManagers.h"
#include "game/visuals/cars/Car3DModel.h"
#include "game/visuals/cars/wheels/ModularWheel.h"
#include "game/visuals/lights/RealtimeCarLights.h"
#include <glm/geometric.hpp>

REGISTER_COMPONENT(CarController);

static constexpr float MilesAnHour = 2.2369363f, KilometresAnHour = 3.6f; // in one unit a second
static constexpr float UnstuckTime = 0.75f;
static constexpr float ModelScale = 0.02f; // models are made in centimetres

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
    OnTrackVariantChanged();
}

float CarController::ExtraLength() const { return carModel ? carModel->extraLength : 0; }

void CarController::SetToCar(const AssetLink<Template>& carReference, Ptr<Car> toCar,
                             std::function<void()> onCarSet) {
    dizivUzerController->CarHandler().SpawnCarModelRaw(
        carReference, *object, WhileAlive(this, [this, toCar, onCarSet](Car3DModel& model) {
            PlaceModel(model);
            if (toCar) model.SetCar(*toCar);
            // Until the first touch the intro shows the cars.
            if (IsInRealRace() && !dizivUzerController->HasCountdownStarted()) SetCarGraphics(false);
            for (size_t i = 0; i < std::min(wheelSkit.size(), model.carWheels.size()); ++i)
                wheelSkit[i]->SetModelWheel(model.carWheels[i].Get());
            if (onCarSet) onCarSet();
            Start(WaitOneFrameToFixScale());
        }));
}

void CarController::PlaceModel(Car3DModel& model) {
    carModel = &model;
    model.SetListenForRotation(false);
    model.object->SetParent(nullptr);
    model.GetTransform().SetLocalScale(ModelScale / 2);
    GetTransform().SetLocalScale({1, 1, 1 + model.extraLength});
    model.ScaleBy(2);
    model.CreateShadow(false);
    model.object->SetParent(object);
    model.GetTransform().SetLocalRotation(NoRotation);
    model.GetTransform().SetLocalPosition({0, -0.1f, -0.25f});
}

// What was mounted on the model meanwhile has measured it in this size.
Routine CarController::WaitOneFrameToFixScale() {
    co_await NextFrame{};
    if (!carModel) co_return;
    carModel->object->SetParent(nullptr);
    carModel->GetTransform().SetLocalScale(ModelScale);
    carModel->object->SetParent(object);
    if (!MVManagers::instance) co_return; // the scene is run alone
    lights = &carModel->AddRealtimeCarLights();
    OnTrackVariantChanged();
}

void CarController::SetCarGraphics(bool set) {
    if (carModel) carModel->object->SetActive(set);
}

void CarController::OnTrackVariantChanged() {
    if (lights) lights->SetLights(Track::currentTrackVariant == TrackVariant::Night);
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

bool CarController::IsInRealRace() const { return DizivUzerController::currentRace != nullptr; }

void CarController::Move(float steering, float accel, float footbrake, float handbrake) {
    bool isCounting = dizivUzerController->inCountDown, isGoing = dizivUzerController->IsRaceGoing();
    bool isTestDrive = DizivUzerController::currentRaceType == DizivUzerController::RaceType::TESTDRIVE;
    if (!isCounting && accel > 0 && (isGoing || isTestDrive)) HelpUpSlopes();

    if (carModel) ShowWheels();

    steering = std::clamp(steering, -1.0f, 1.0f);
    accelInput = Clamp01(accel);
    brakeInput = -std::clamp(footbrake, -1.0f, 0.0f);
    handbrake = Clamp01(handbrake);
    if (carModel) ShowBrakeLights();
    if (!isGoing && IsInRealRace()) {
        // Behind the finish it slides to a stop in a bend to the right.
        handbrake = 0.7f;
        if (CurrentSpeed() > 2)
            steering = 1;
        else
            m_MaximumSteerAngle = 20;
    }
    m_SteerAngle = steering * m_MaximumSteerAngle;
    m_WheelColliders[0]->SetSteerAngle(m_SteerAngle);
    m_WheelColliders[1]->SetSteerAngle(m_SteerAngle);

    if (!isCounting) CheckForStuck();
    HelpSteering();
    UpdateGrip();
    Drive();
    CapSpeed();
    Brake(handbrake);
    CalculateRevs();
    GearChanging();
    PressDown();
    GainTorque();
    SetDriftSound();
    SetWheelEffects();
    UpdateJump();
    Vec3 velocity = m_Rigidbody->Velocity();
    if (carModel) carModel->SetCarVelocityAndAcceleration(velocity, velocity - lastVelocity);
    lastVelocity = velocity;
}

void CarController::ShowWheels() {
    Car3DModel& model = *carModel;
    for (size_t i = 0; i < std::min(m_WheelColliders.size(), model.carWheels.size()); ++i) {
        const WheelCollider& wheel = *m_WheelColliders[i];
        Transform& shown = model.carWheels[i]->transform;
        Pose pose = wheel.WorldPose();
        float before = shown.LocalPosition().y;
        shown.SetPosition(pose.position);
        if (model.WheelsInstantiated()) {
            // The visible wheels are larger: they stand on the same ground, and stay in their arches.
            float height = shown.LocalPosition().y + ModularWheel::RadiusIn(*model.carWheels[i]) -
                           wheel.Radius() / ModelScale;
            if (wheelSkit[i]->IsInAir()) height = Lerp(before, height, 4 * Clock::FrameTime());
            const Vec3& place = model.wheelOffsets.at(i);
            shown.SetLocalPosition({place.x, height, place.z});
        }
        shown.SetRotation(Slerp(shown.Rotation(), pose.rotation, 0.25f));
    }
}

void CarController::ShowBrakeLights() {
    bool areOn = accelInput == 0 && !dizivUzerController->inCountDown;
    if (std::exchange(breakingLights, areOn) != areOn)
        carModel->SetLightType(areOn, CarLights::CarLightType::BREAKLIGHT);
}

bool CarController::IsOnSlope(float ahead) const {
    const Transform& place = GetTransform();
    auto hit = Physics::Cast({.from = place.Position() + place.Forward() * ahead,
                              .direction = -place.Up(),
                              .length = 5,
                              .layers = 1,
                              .asker = m_Rigidbody.Get()});
    float angle = hit ? AngleBetween(hit->normal, Up) : 0;
    return angle > 20 && angle < 60;
}

void CarController::HelpUpSlopes() {
    if (!IsOnSlope(0) && !IsOnSlope(1.5f * (ExtraLength() + 1))) {
        slopeTime = 0;
        return;
    }
    slopeTime += Clock::FrameTime();
    float speed = CurrentSpeedRaw();
    if (speed * speed >= 3 || slopeTime <= 0.1f || GetTransform().Forward().y <= -0.25f) return;
    auto way = [&](size_t rear, size_t front) {
        return Normalized(m_WheelColliders[front]->GetTransform().Position() -
                          m_WheelColliders[rear]->GetTransform().Position());
    };
    m_Rigidbody->SetVelocity((way(2, 0) + way(3, 1)) / 2.0f *
                             std::max(speed, std::clamp(3 * slopeTime, 1.0f, 15.0f)));
}

void CarController::CheckForStuck() {
    if (Clock::Time() < carStartTime + 2) {
        stuckTime = 0;
        return;
    }
    auto squaredDistance = [&](const Vec3& from) {
        Vec3 way = GetTransform().Position() - from;
        return glm::dot(way, way);
    };
    if (accelInput > 0 && squaredDistance(lastPosition) < 0.0005f) {
        stuckTime += Clock::FrameTime();
        if (stuckTime > UnstuckTime && slopeTime == 0 &&
            squaredDistance(projectTransform->transform.Position()) > 0.1f) {
            stuckTime = 0;
            unstuckRotation = UnstuckTime;
            stuckRotation = GetTransform().Rotation();
        }
    } else {
        stuckTime = 0;
    }
    if (unstuckRotation > 0) {
        Quat ahead = projectTransform->transform.Rotation();
        if (dizivUzerController->reverseRun) ahead = AngleAxis(180, Up) * ahead;
        GetTransform().SetRotation(
            Slerp(stuckRotation, ahead, (UnstuckTime - unstuckRotation) / UnstuckTime));
        unstuckRotation -= Clock::FrameTime();
    }
    lastPosition = GetTransform().Position();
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

void CarController::CalculateRevs() {
    float band = 1.0f / NoOfGears, gear = float(m_GearNum), share = CurrentSpeed() / m_Topspeed;
    m_GearFactor =
        Lerp(m_GearFactor, InverseLerp(band * gear, band * (gear + 1), share), 5 * Clock::FrameTime());
    float done = gear * band, left = 1 - done;
    revs =
        LerpUnclamped(m_RevRangeBoundary * (1 - left * left), done + m_RevRangeBoundary * left, m_GearFactor);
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

void CarController::SetDriftSound() {
    float sum = 0;
    for (auto& skid : wheelSkit) sum += skid->intensity;
    float level = sum * 0.25f * Clamp01(CurrentSpeed() / 20), target = 0.3f;
    if (level > 0.7f) {
        overTime += Clock::FrameTime();
        target += level;
    } else {
        overTime = 0;
    }
    bool isReleased =
        dizivUzerController->currentCarInputState == DizivUzerController::CarInputState::NOTACCELERATING;
    driftLerp = Lerp(driftLerp, isReleased ? target : 0, 2 * Clock::FrameTime());
    if (overTime > driftSoundThreshold) dizivUzerSound->PlayDrift(_currentRoadType);
    dizivUzerSound->SetDrift(driftLerp);
}

void CarController::SetWheelEffects() {
    bool isPressed =
        dizivUzerController->currentCarInputState == DizivUzerController::CarInputState::ACCELERATING;
    float time = dizivUzerController->GetRaceTime();
    bool isCounting = dizivUzerController->inCountDown;
    bool isOver = !dizivUzerController->IsRaceGoing() && IsInRealRace();
    for (auto& skid : wheelSkit) {
        CarWheelParticles* particles = skid->wheelParticles.Get();
        if (!particles) continue;
        bool isStarting = !isCounting && time < 1.5f;
        if (isStarting || (particles->IsInStartUp() && (isCounting || time >= 2.5f)))
            particles->SetInStartUp(isStarting);
        if (isCounting)
            particles->PlaySmokeParticles(0);
        else if (time < 2.5f)
            particles->PlaySmokeParticles(isPressed ? std::min(2.5f - time, 1.0f) : 0);
        else if (isOver)
            particles->PlaySmokeParticles(0);
    }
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
