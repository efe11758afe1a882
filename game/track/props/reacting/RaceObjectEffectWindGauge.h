#pragma once
#include "engine/core/math/Curve.h"
#include "engine/scene/Component.h"

// A wind sock that fills as the car passes. Its first blend shape lets it hang.
class RaceObjectEffectWindGauge : public Component {
public:
    void BlowWind();
    void ResetWind();

private:
    void SetFilled(float share);

    Curve changeOverTime; // 0 to 1 both
    float lerpTime = 1;

    SCENE_FIELDS(changeOverTime, lerpTime)
    SCENE_OPERATIONS(BlowWind, ResetWind)
};
