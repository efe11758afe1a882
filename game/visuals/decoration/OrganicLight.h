#pragma once
#include "engine/scene/Component.h"

class Light;

// Lets a light flicker like a fire: its range and its place keep wandering.
class OrganicLight : public Component {
public:
    void SetTargetRange();

    void OnStarted() override;
    void OnUpdate() override;

private:
    void SetTarget();

    Ref<Light> light;
    float lerpTime = 0; // from one target to the next
    float minimumRange = 0, maximumRange = 0;
    Vec3 maximumPositionOffset{0, 0, 0};

    Vec3 initialPosition{0, 0, 0}, targetPos{0, 0, 0};
    float targetRange = 0, currentTime = 0;

    SCENE_FIELDS(light, lerpTime, minimumRange, maximumRange, maximumPositionOffset)
    SCENE_OPERATIONS(SetTargetRange)
};
