#pragma once
#include "engine/scene/Component.h"

// A box that is lashed to its parent, and out of the physics, until hard jolts have worn the lashing through.
class Cargo : public Component {
public:
    // The velocities of the load before and after a step. True when that has thrown the box off.
    bool Shake(const Vec3& before, const Vec3& after);

private:
    void ThrowOff(const Vec3& velocity);

    float harmlessJolt = 80; // units a second, each second
    float hold = 5;          // units a second that the jolts beyond may add up to
    float lean = 0.3f;       // degrees for each unit of a jolt
    float jump = 7;          // units a second

    Vec3 sway{0, 0, 0};
    bool isLoose = false;

    SCENE_FIELDS(harmlessJolt, hold, lean, jump)
};
