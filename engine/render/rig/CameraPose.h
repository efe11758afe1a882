#pragma once
#include "engine/core/math/Math.h"

// Where a camera stands, where it looks, and how much it takes in.
struct CameraPose {
    Vec3 position{0, 0, 0};
    Quat rotation = NoRotation;
    float fieldOfView = 40; // of the picture's height, in degrees
};

inline CameraPose Lerp(const CameraPose& from, const CameraPose& to, float share) {
    return {Lerp(from.position, to.position, share), Slerp(from.rotation, to.rotation, share),
            Lerp(from.fieldOfView, to.fieldOfView, share)};
}
