#include "game/race/RaceDriver.h"
#include "engine/core/Log.h"
#include "engine/core/time/Clock.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/colliders/Collider.h"
#include "engine/physics/wheels/WheelCollider.h"
#include "engine/scene/motion/Tween.h"
#include "engine/splines/SplineFollower.h"
#include "game/race/DizivUzerController.h"
#include "game/race/DizivuzerSound.h"
#include "game/race/SpecialRaceBase.h"
#include "game/race/car/CarController.h"
#include "game/track/DizivUzerTrack.h"
#include <algorithm>
#include <glm/geometric.hpp>

static constexpr double splineMove = 0.005; // a follower's step, as a share of the road
static constexpr int MostFollowerSteps = 101;
static constexpr double Rounding = 1e-6;                      // of a sum of such steps
static constexpr float LeastLead = 4.5f, FurthestBeside = 16; // of the follower: along the road, and across
static constexpr float Nose = 3.1f, ObstacleReach = 2.5f;     // from the car's middle, and on from there
static constexpr float resetCarThreshold = 5;                 // seconds without a follower's step
static constexpr float LongestOverturned = 1.5f, LongestInVain = 6, LiftTime = 0.2f; // seconds
static constexpr float LiftStride = 5, HighestBuilt = 4;   // along the road, and on it
static constexpr float maxSteering = 50, minSteering = 30; // degrees
// Below the first speed the car keeps to the middle, so many mph above it to the racing line.
static constexpr float carSpeedOptimalLowerThreshold = 10, carSpeedOptimalUpperThreshold = 40;

void RaceDriver::Reset() {
    race.splineFollowRoad->SetOffset(0);
    race.splineFollowRoad->SetPercent(race.currentLevelObj->raceStartPercent);
    maxSteerLerp = 0;
    isLineAhead = false;
    lastLiftPlace.reset();
    SetSplineOptimalFollow(race.splineFollowRoad->Percent());
}

void RaceDriver::Start() { NoteProgress(); }

void RaceDriver::NoteProgress() {
    lastSplineMove = Clock::Time();
    pressedInVain = 0;
}

void RaceDriver::SetSplineOptimalFollow(double percent) {
    const Vec3& position = race.splineFollowRoad->Result().position;
    Spline& line = *race.splineFollowOptimal->GetSpline();
    double from = std::max(percent - 0.1, 0.0), to = std::min(percent + 0.1, 1.0);
    double found = line.Project(position, from, to);
    // It may lie beyond where the ends meet.
    if (found == 0)
        found = line.Project(position, 0.9, 1);
    else if (found == 1)
        found = line.Project(position, 0, 0.1);
    race.splineFollowOptimal->SetPercent(found);
}

void RaceDriver::AdvanceFollowers() {
    if (!race.inCountDown) FreeStuckCar();
    int steps = 0;
    for (; steps < MostFollowerSteps && IsFollowerReached(); ++steps) AdvanceFollower();
    if (steps > 0) SetSplineOptimalFollow(race.splineFollowRoad->Percent());
    if (isLineAhead) WatchLine();
}

bool RaceDriver::IsFollowerReached() const {
    const CarController& car = *race.carController;
    const SplineSample& follower = race.splineFollowRoad->Result();
    Vec3 lead = follower.position - car.GetTransform().Position();
    if (glm::dot(lead, lead) < 3 * car.CurrentSpeed() + 20) return true;
    // A slow car on the verge may pass it at a distance, and would turn back for it.
    float ahead = glm::dot(lead, race.reverseRun ? -follower.direction : follower.direction);
    return ahead < LeastLead && glm::length(lead) < FurthestBeside;
}

void RaceDriver::AdvanceFollower() {
    NoteProgress();
    double previous = race.splineFollowRoad->Percent(), way = race.reverseRun ? -1 : 1;
    double percent = previous + way * splineMove;
    // After a lap its steps end right on the line.
    auto isBeforeLine = [&](double at) {
        return (race.currentLevelObj->raceStartPercent - at) * way > Rounding;
    };
    if (isBeforeLine(previous) && !isBeforeLine(percent) && race.IsRaceGoing()) {
        isLineAhead = true;
        race.laps.FollowerCrossedLine();
    }
    if (percent >= 1 || percent <= 0) {
        race.laps.FollowerWentAround();
        percent -= std::copysign(1, percent - 0.5);
    }
    race.splineFollowRoad->SetPercent(percent);
}

// A slow car may enter the goal's trigger before the follower is there, and a lifted one may pass over it.
// Neither shall cost a lap.
void RaceDriver::WatchLine() {
    const DizivUzerTrack& track = *race.currentLevelObj;
    SplineSample line = track.roadPath->At(track.raceStartPercent);
    float beyond = glm::dot(race.carController->GetTransform().Position() - line.position, line.direction);
    if (race.reverseRun ? beyond > 0 : beyond < 0) return;
    isLineAhead = false;
    race.CarHitGoalLine();
}

void RaceDriver::FreeStuckCar() {
    CarController& car = *race.carController;
    pressedInVain += car.AccelInput() * Clock::FrameTime();
    bool isOverdue = race.IsRaceGoing() && Clock::Time() > lastSplineMove + resetCarThreshold;
    const Object* obstacle = isOverdue ? FindObstacle() : nullptr;
    if (IsLost()) {
        car.GetTransform().SetRotation(GetStuckRotation());
        car.Get<RigidBody>()->SetVelocity(Vec3(0));
        car.Get<RigidBody>()->SetAngularVelocity(Vec3(0));
    } else if (!obstacle) {
        return;
    }
    Tweens::Move(*car.object, FindLiftPlace(), LiftTime);
    if (auto& special = race.currentLevelObj->currentExtraRace) special->OnCarLifted(LiftTime);
    lastLift = Clock::Time();
    NoteProgress();
    Log::Plain("Reset car now! " + std::to_string(Clock::Time()) + " " + (obstacle ? obstacle->name : ""));
}

// A place that has not helped is left behind, and what is built on the road is not entered.
Vec3 RaceDriver::FindLiftPlace() {
    const CarController& car = *race.carController;
    const Spline& road = *race.currentLevelObj->roadPath;
    Vec3 place = car.projectTransform->transform.Position();
    if (lastLiftPlace && glm::distance(place, *lastLiftPlace) < LiftStride) {
        double on =
            road.Project(*lastLiftPlace) + (race.reverseRun ? -LiftStride : LiftStride) / road.Length();
        place = road.PositionAt(on - std::floor(on));
    }
    lastLiftPlace = place;
    auto ground = Physics::Cast({.from = place + Up * HighestBuilt,
                                 .direction = -Up,
                                 .length = HighestBuilt,
                                 .layers = 1,
                                 .asker = car.Get<RigidBody>()});
    const WheelCollider& wheel = *car.m_WheelColliders[0];
    float height = wheel.Radius() + wheel.SuspensionDistance() - wheel.GetTransform().LocalPosition().y;
    return (ground && !ground->collider->Body() ? ground->point : place) + Up * height;
}

const Object* RaceDriver::FindObstacle() const {
    const Transform& car = race.carController->GetTransform();
    auto hit = Physics::Cast({.from = car.Position(),
                              .direction = car.Forward(),
                              .length = Nose * car.LocalScale().z + ObstacleReach,
                              .asker = race.carController->Get<RigidBody>()});
    const Object* object = hit ? &*hit->collider->object : nullptr;
    return object && object->tag != "IgnoreCarReset" && object->tag != "RaceRoad" ? object : nullptr;
}

// Wherever no finger helps.
bool RaceDriver::IsLost() const {
    if (isOutside && Clock::Time() > lastLift + LiftTime && IsBehindWall()) return true;
    bool isOverturned = race.carController->GetTransform().Up().y < 0.5f;
    return isOverturned ? Clock::Time() > lastSplineMove + LongestOverturned : pressedInVain > LongestInVain;
}

bool RaceDriver::IsBehindWall() const {
    const Spline& road = *race.currentLevelObj->roadPath;
    Vec3 car = race.carController->GetTransform().Position();
    Vec3 way = (road.PositionAt(road.Project(car)) - car) * Vec3(1, 0, 1);
    auto hit = Physics::Cast({.from = car + Up + way,
                              .direction = -way,
                              .length = glm::length(way),
                              .asker = race.carController->Get<RigidBody>()});
    return hit && hit->collider->object->tag == "Barrier";
}

Quat RaceDriver::GetStuckRotation() const {
    Vec3 along = race.splineFollowRoad->Result().direction * Vec3(1, 0, 1);
    return LookRotation(race.reverseRun ? -along : along);
}

void RaceDriver::Drive() {
    CarController& car = *race.carController;
    using State = DizivUzerController::CarInputState;
    bool isReleased = race.currentCarInputState == State::NOTACCELERATING;
    float accellerating = race.currentCarInputState == State::ACCELERATING ? 1 : 0,
          footbreak = isReleased ? 1 : 0;
    handbreak = isReleased && car.CurrentSpeed() > 40 ? 0.2f : 0;
    maxSteerLerp = Lerp(maxSteerLerp, isReleased ? maxSteering : minSteering, 0.25f);
    maxSteerLerp = std::clamp(maxSteerLerp, minSteering, maxSteering);
    car.m_MaximumSteerAngle = maxSteerLerp;
    Aim();
    FeelGround();
    if (race.inCountDown) handbreak = footbreak = 100;
    car.Move(steering, accellerating, footbreak, handbreak);
    if (race.currentLevelObj && race.currentLevelObj->currentExtraRace)
        race.currentLevelObj->currentExtraRace->OnUpdateCar(car);
    car.MoveFollowSpline(race.splineFollowRoad->Percent(), 6 * splineMove);
}

void RaceDriver::Aim() {
    const CarController& car = *race.carController;
    float share =
        Clamp01((car.CurrentSpeed() - carSpeedOptimalLowerThreshold) / carSpeedOptimalUpperThreshold);
    Vec3 target =
        Lerp(race.splineFollowRoad->Result().position, race.splineFollowOptimal->Result().position, share);
    carMoveDirection = (target - car.GetTransform().Position()) * Vec3(1, 0, 1);
    Vec3 forward = car.GetTransform().Forward() * Vec3(1, 0, 1);
    float angle = SignedAngle(forward, carMoveDirection, Up);
    if (std::abs(angle) > 160) angle = std::copysign(90.0f, angle);
    steering = angle / 30;
}

void RaceDriver::FeelGround() {
    CarController& car = *race.carController;
    auto hit = Physics::Cast({.from = car.GetTransform().Position(),
                              .direction = -Up,
                              .length = 10,
                              .asker = car.Get<RigidBody>()});
    isOutside = hit && RoadType::IsGround(*hit->collider);
    if (hit) car.SetRoadType(RoadType::Of(*hit->collider).value_or(car.CurrentRoadType()));
    outSideFloat = isOutside && car.CurrentSpeed() > 10 ? std::min(outSideFloat + 0.05f, 0.3f) : 0;
    if (outSideFloat > 0) handbreak = outSideFloat;
    outSideVolume = Lerp(outSideVolume, float(isOutside), (isOutside ? 2 : 3) * Clock::FrameTime());
    outSideVolume *= Clamp01(car.CurrentSpeed() / 10);
    car.dizivUzerSound->SetDirt(outSideVolume);
}

void RaceDriver::CheckForSharpCorner() const {
    const Spline& road = *race.currentLevelObj->roadPath;
    const SplineSample& follower = race.splineFollowRoad->Result();
    auto ahead = [&](double steps) {
        return road.PositionAt(std::fmod(follower.percent + steps * splineMove, 1));
    };
    Vec3 lead = follower.position - race.carController->GetTransform().Position();
    if (180 - AngleBetween(lead, ahead(7.5) - ahead(5)) < 70) Log::Plain("sharp angle");
}
