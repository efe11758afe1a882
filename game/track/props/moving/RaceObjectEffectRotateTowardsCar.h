#pragma once
#include "engine/scene/Component.h"

// Turns its object: towards the car, by chance, or once with each lap.
class RaceObjectEffectRotateTowardsCar : public Component {
public:
    enum class RotationMode { Track, Random, None, Linear, Progress, LookAt };

    void TrackObject(Object* car);
    void LookAtTarget(Object* car);
    void StopTracking() { mode = RotationMode::None; }

    void OnStarted() override;
    void OnUpdate() override;

private:
    void Face();
    void PickRandomTarget();
    void TurnRandomly();
    void TurnWithProgress();

    RotationMode mode = RotationMode::Random;
    Ref<Object> target;
    float rotationMultiplier = 1; // of the yaw, while it tracks
    float minTimeBetweenMovement = 0, maxTimeBetweenMovement = 10;
    float speed = 1; // each turn by chance takes 360 / speed seconds
    float maximumAngle = 360, offset = 0;

    float newYaw = 0, modifiedSpeed = 1; // degrees, and degrees a second
    bool shouldRandomlyRotate = true;
    float rotationLerped = 0; // share of the lap

    SCENE_FIELDS(mode, target, rotationMultiplier, minTimeBetweenMovement, maxTimeBetweenMovement, speed,
                 maximumAngle, offset)
    SCENE_OPERATIONS(TrackObject, LookAtTarget, StopTracking)
};
ENUM_NAMES(RaceObjectEffectRotateTowardsCar::RotationMode, Track, Random, None, Linear, Progress, LookAt)
