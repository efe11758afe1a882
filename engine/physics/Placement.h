#pragma once
#include "engine/core/math/Math.h"

// Where an object lies, with its size apart: negative along one axis when it is mirrored. Shear is dropped.
struct Placement {
    Placement() = default;
    explicit Placement(const Mat4& matrix);
    // Seen from another place.
    Placement(const Pose& from, const Mat4& matrix);

    // Numbers that are read from a turning matrix tremble.
    bool HasSizeOf(const Placement& other) const;
    bool IsNear(const Placement& other) const;

    Pose pose;
    Vec3 scale{1, 1, 1};
};
