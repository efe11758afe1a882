/*
 * Drives an object between waypoints by turning its nose and rolling forward, so it takes curves
 * instead of straight lines. Each frame moves the body, steers the first two wheels and then acts
 * on the distance measured before the move. On arrival LoopType::Once brakes to a halt, while
 * otherwise the next waypoint is picked. _rotationLerp restarts at 0 with each new waypoint, so
 * that turns begin gently.
 */
#include "game/track/props/traffic/CarInstanceMover.h"
#include "engine/core/Log.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "game/ui/GSMath.h"
#include "game/visuals/cars/Car3DModel.h"
#include "game/visuals/cars/CarSpawner.h"
#include <algorithm>
#include <glm/geometric.hpp>

REGISTER_COMPONENT(CarInstanceMover);

static constexpr float FullLock = 40; // degrees

void CarInstanceMover::OnStarted() {
    if (_autoStart) StartMover();
}

void CarInstanceMover::StartMover() {
    // Without waypoints it must stay off, as OnUpdate indexes the list unchecked.
    if (_wayPoints.empty()) return;
    _currentSpeed = 0;
    _isMoveing = true;
    _breaking = false;
}

void CarInstanceMover::SetCar3DModel(Car3DModel* car) {
    _carModel = car;
    if (_addRandomMovement > 0) CarSpawner::AddRandomCarMovement(*_carModel, _addRandomMovement, 0);
    _carModel->GetTransform().SetLocalPosition(Vec3(0));
}

void CarInstanceMover::OnUpdate() {
    if (!_isMoveing) return;
    float seconds = Clock::FrameTime();
    Vec3 waypoint = _wayPoints[_currentWaypoint]->transform.Position();
    Vec3 way = waypoint - GetTransform().Position();
    Drive(waypoint, seconds);
    SteerWheels(way, seconds);
    _rotationLerp = Clamp01(_rotationLerp + 2 * seconds);
    // The threshold is compared with the squared distance: 9 means 3 units.
    bool hasArrived = glm::dot(way, way) < _wayPointDistanceThreshold;
    // One that has rolled past its last stop while braking must not circle it for ever.
    if (_loopType == LoopType::Once && (hasArrived || _breaking))
        Brake(seconds);
    else if (hasArrived)
        HeadForNextWaypoint();
}

void CarInstanceMover::Drive(const Vec3& waypoint, float seconds) {
    if (!_breaking) _currentSpeed = Lerp(_currentSpeed, _moveSpeed, 2 * seconds);
    Transform& place = GetTransform();
    // Right on the waypoint there is no direction to look in.
    if (Vec3 way = Normalized(waypoint - place.Position()); way != Vec3(0))
        place.SetRotation(
            Slerp(place.Rotation(), LookRotation(way), _rotationSpeed * seconds * _rotationLerp));
    Vec3 position = place.Position() + place.Forward() * seconds * _currentSpeed;
    // Height is eased separately, on top of what the forward motion adds.
    position.y = Lerp(position.y, waypoint.y, seconds * _yLerpSpeed);
    place.SetPosition(position);
}

void CarInstanceMover::SteerWheels(const Vec3& way, float seconds) {
    if (!_carModel || _carModel->carWheels.size() < 2) return;
    float angle = GSMath::FullAngleV3(way, GetTransform().Forward());
    // The wheels take half the angle: 60 degrees give 30, while 100 are held at 40.
    Quat steered = AngleAxis(std::clamp(angle / 2, -FullLock, FullLock), Up);
    // The added 0.25 lets the wheels turn while _rotationLerp is still near 0 and the body hardly
    // turns.
    float share = _rotationSpeed * seconds * 6 * (_rotationLerp + 0.25f);
    for (size_t i = 0; i < 2; ++i) {
        Transform& wheel = _carModel->carWheels[i]->transform;
        wheel.SetLocalRotation(Slerp(wheel.LocalRotation(), steered, share));
    }
}

void CarInstanceMover::Brake(float seconds) {
    _currentSpeed = Lerp(_currentSpeed, 0.0f, 2 * seconds);
    // Both flags fall together once the speed is under a tenth of _moveSpeed, so at 10 it halts
    // below 1.
    _isMoveing = _breaking = _currentSpeed >= _moveSpeed * 0.1f;
}

void CarInstanceMover::HeadForNextWaypoint() {
    size_t next = _currentWaypoint + 1;
    _currentWaypoint = next % _wayPoints.size();
    _rotationLerp = 0;
    // Entry n is raised as the car sets out for waypoint n; an entry one past the last waypoint is
    // raised when the round closes.
    if (next < _wayPointTriggers.size()) _wayPointTriggers[next].onCar.Raise(Ref<Object>(object));
    if (next < _wayPoints.size()) return;
    if (_teleportOnLoop) {
        Log::Plain("Teleport now.");
        GetTransform().SetPosition(_wayPoints[0]->transform.Position());
    }
    // A, B, C becomes C, B, A. Without a teleport the car stands at C, now index 0, and so goes on
    // to B.
    if (_loopType == LoopType::PingPong) std::ranges::reverse(_wayPoints);
}
