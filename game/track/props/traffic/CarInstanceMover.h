#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/SceneEvent.h"

class Car3DModel;

// A scenery car that steers from one waypoint to the next.
class CarInstanceMover : public Component {
public:
    enum class LoopType { Once, Loop, PingPong };
    // Raised with the mover's object as it sets off for the waypoint at the same place in its list. The first
    // is never raised.
    struct CarTriggerEvent {
        SceneEvent onCar;

        FIELDS(onCar)
    };

    void StartMover();
    void StopMover() { _isMoveing = false; }
    bool IsMoving() const { return _isMoveing; }
    // Its front wheels steer.
    void SetCar3DModel(Car3DModel* car);

    void OnStarted() override;
    void OnUpdate() override;

private:
    void Drive(const Vec3& waypoint, float seconds);
    void SteerWheels(const Vec3& way, float seconds);
    void Brake(float seconds);
    void HeadForNextWaypoint();

    bool _autoStart = true;
    float _moveSpeed = 1, _rotationSpeed = 2, _yLerpSpeed = 0;
    float _addRandomMovement = 1;
    float _wayPointDistanceThreshold = 1; // squared
    std::vector<Ref<Object>> _wayPoints;
    std::vector<CarTriggerEvent> _wayPointTriggers;
    LoopType _loopType = LoopType::Loop;
    bool _teleportOnLoop = false;

    bool _isMoveing = false, _breaking = false;
    size_t _currentWaypoint = 0;
    float _currentSpeed = 0;
    float _rotationLerp = 0; // it eases into each turn
    Ref<Car3DModel> _carModel;

    SCENE_FIELDS(_autoStart, _moveSpeed, _rotationSpeed, _yLerpSpeed, _addRandomMovement,
                 _wayPointDistanceThreshold, _wayPoints, _wayPointTriggers, _loopType, _teleportOnLoop)
    SCENE_OPERATIONS(StartMover, StopMover, SetCar3DModel)
};
ENUM_NAMES(CarInstanceMover::LoopType, Once, Loop, PingPong)
