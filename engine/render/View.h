#pragma once
#include "engine/core/math/Math.h"
#include <array>

class Camera;
class Object;

// From where a picture is taken, and of what.
struct View {
    const Camera* camera = nullptr; // none: the screen itself, in pixels
    Vec3 position{0, 0, 0};
    Mat3 turn{1}; // from directions in the world, looking along -Z
    Mat4 projection{1};
    Rect viewport;   // pixels of the target
    float scale = 1; // of these for each pixel of the screen, when that is drawn larger
    uint32_t layers = ~0u;
    const Object* stage = nullptr;
    bool isShadow = false; // only casters are wanted

    Vec3 FromWorld(const Vec3& point) const { return turn * (point - position); }
    // False: the box lies outside for certain.
    bool MaySee(const Bounds& bounds) const;
};
