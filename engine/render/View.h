#pragma once
#include "engine/core/Math.h"

class Camera;
class Object;

// From where a picture is taken, and of what.
struct View {
    const Camera* camera = nullptr; // none: the screen itself, in pixels
    Vec3 position{0, 0, 0};
    Mat4 matrix{1}; // from the world, looking along -Z
    Mat4 projection{1};
    Rect viewport; // pixels of the target
    uint32_t layers = ~0u;
    const Object* stage = nullptr;
    bool isShadow = false; // only casters are wanted
};
