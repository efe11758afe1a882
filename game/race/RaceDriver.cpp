#include "game/race/RaceDriver.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/WheelCollider.h"
#include "engine/scene/Tween.h"
#include "engine/splines/SplineFollower.h"
#include "game/race/DizivUzerController.h"
#include "game/race/DizivuzerSound.h"
#include "game/race/SpecialRaceBase.h"
#include "game/race/car/CarController.h"
#include "game/race/track/DizivUzerTrack.h"
#include <glm/geometric.hpp>

static constexpr double splineMove = 0.005; // a follower's step, as a share of the road
static constexpr int MostFollowerSteps = 101;
static constexpr float BeyondNose = 4;                     // from the car's middle
static constexpr float resetCarThreshold = 5;              // seconds without a follower's step
static constexpr float maxSteering = 50, minSteering = 30; // degrees
// Below the first speed the car keeps to the middle, so many mph above it to the racing line.
static constexpr float carSpeedOptimalLowerThreshold = 10, carSpeedOptimalUpperThreshold = 40;

void RaceDriver::Reset() {
    race.splineFollowRoad->SetOffset(0);
    race.splineFollowRoad->SetPercent(race.currentLevelObj->raceStartPercent);
    maxSteerLerp = 0;
    FollowRacingLine();
}

void RaceDriver::Start() { lastSplineMove = Clock::Time(); }

void RaceDriver::FollowRacingLine() {
    double percent = race.splineFollowRoad->Percent();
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
    if (!race.inCountDown && race.IsRaceGoing()) FreeStuckCar();
    int steps = 0;
    while (steps < MostFollowerSteps && AdvanceFollower()) ++steps;
    if (steps > 0) FollowRacingLine();
}

bool RaceDriver::AdvanceFollower() {
    const CarController& car = *race.carController;
    Vec3 way = race.splineFollowRoad->Result().position - car.GetTransform().Position();
    if (glm::dot(way, way) >= 3 * car.CurrentSpeed() + 20) return false;
    lastSplineMove = Clock::Time();
    double previous = race.splineFollowRoad->Percent(), line = race.currentLevelObj->raceStartPercent;
    double percent = previous + (race.reverseRun ? -splineMove : splineMove);
    bool isCrossing = race.reverseRun ? percent < line && previous > line : percent > line && previous < line;
    if (isCrossing && race.IsRaceGoing()) race.FollowerCrossedLine();
    if (percent >= 1 || percent <= 0) {
        race.FollowerWentAround();
        percent -= std::copysign(1, percent - 0.5);
    }
    race.splineFollowRoad->SetPercent(percent);
    return true;
}

void RaceDriver::FreeStuckCar() {
    if (Clock::Time() <= lastSplineMove + resetCarThreshold) return;
    CarController& car = *race.carController;
    auto hit = Physics::Cast({.from = car.GetTransform().Position(),
                              .direction = car.GetTransform().Forward(),
                              .length = BeyondNose,
                              .asker = car.Get<RigidBody>()});
    if (!hit || hit->collider->object->tag == "IgnoreCarReset" || hit->collider->object->tag == "RaceRoad")
        return;
    Vec3 place = car.projectTransform->transform.Position() + Up * car.m_WheelColliders[0]->Radius();
    Tweens::Move(*car.object, place, 0.2f);
    lastSplineMove = Clock::Time();
    Log::Plain("Reset car now! " + std::to_string(Clock::Time()) + " " + hit->collider->object->name);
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
    bool isOutside = hit && RoadType::IsGround(*hit->collider);
    if (hit) car.SetRoadType(RoadType::Of(*hit->collider).value_or(car.CurrentRoadType()));
    outSideFloat = isOutside && car.CurrentSpeed() > 10 ? std::min(outSideFloat + 0.05f, 0.3f) : 0;
    if (outSideFloat > 0) handbreak = outSideFloat;
    outSideVolume = Lerp(outSideVolume, float(isOutside), (isOutside ? 2 : 3) * Clock::FrameTime());
    outSideVolume *= Clamp01(car.CurrentSpeed() / 10);
    car.dizivUzerSound->SetDirt(outSideVolume);
}
