#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/SceneEvent.h"

class Tween;

// Turns its object once after some time. Bind OnRotatedDegrees to RandomRotation for more.
class RandomIntervalRotation : public Component {
public:
    SceneEvent OnRotatedDegrees;

    // Only while it is allowed.
    void RandomRotation();
    void EnableRotation();

    void OnStarted() override { Rotate(); }

private:
    void Rotate();

    float minRandomTime = 0, maxRandomTime = 0;
    float degreesToRotateY = 360, rotationTime = 4;
    bool AllowedToRotate = false;

    Ref<Tween> id;

    SCENE_FIELDS(OnRotatedDegrees, minRandomTime, maxRandomTime, degreesToRotateY, rotationTime,
                 AllowedToRotate)
    SCENE_OPERATIONS(RandomRotation, EnableRotation)
};
