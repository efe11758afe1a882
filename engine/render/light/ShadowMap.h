#pragma once
#include "engine/render/View.h"
#include "engine/render/gpu/GpuObject.h"

class Light;

// How far the sun sees into a scene: what lies behind that is in shadow. It is drawn anew for every picture,
// in two parts of which the near one is finer.
class ShadowMap {
public:
    // False: none casts a shadow that the view could see.
    bool Draw(const View& view, const Light& sun);
    void Bind();

    // From places relative to the view's position to the near part, and on to the far one.
    Mat4 toNear{1};
    Vec3 nearToFar{1, 1, 1}, farOffset{0, 0, 0};

private:
    static constexpr int Size = 2048; // of one part
    void MakeMemory();

    GpuObject texture{GpuObject::Kind::Texture}, framebuffer{GpuObject::Kind::Framebuffer};
};
