#pragma once
#include "engine/core/math/Math.h"
#include "engine/scene/Component.h"

// Flexes the two halves of a front axle as its object rises and sinks.
class CarRig_Suspension : public Component {
public:
    void OnStarted() override;
    void OnUpdate() override;

private:
    Ref<Object> fl, fr;
    float flexAmount = -80; // degrees for each unit of height
    float maxBounds = 0.4f, minBounds = -3, neutralPos = 0;
    Vec3 flOrig{0, 0, 0}, frOrig{0, 0, 0};

    SCENE_FIELDS(fl, fr, flexAmount, maxBounds, minBounds, neutralPos)
};
