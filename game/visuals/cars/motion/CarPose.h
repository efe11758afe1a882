#pragma once
#include "engine/core/math/Math.h"
#include <vector>

class Car3DModel;

// Little movements of a finished car, each from and back to where it stood at first.
class CarPose {
public:
    explicit CarPose(Car3DModel& car) : car(car) {}

    void TakeStart();
    void Jump(bool withSound);
    void Shake(float time, float delay);
    // 0 leans into a bend; -1 straightens the wheels.
    void Set(int pose);
    void Return();
    void TurnWheels(float speed);
    void SteerWheels(float offset);
    void StopWheels();

private:
    Car3DModel& car;
    bool hasStart = false;
    Vec3 bodyStartPosition{0, 0, 0};
    Quat bodyStartRotation = NoRotation;
    std::vector<Vec3> wheelRotations;
};
