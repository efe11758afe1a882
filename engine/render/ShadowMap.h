#pragma once
#include "engine/render/GpuObject.h"
#include "engine/render/View.h"
#include <optional>

class Light;

// How far the sun sees into a scene: what lies behind that is in shadow. Drawn anew for every picture.
class ShadowMap {
public:
    // From places relative to the view's position to the map; none casts a shadow that the view could see.
    std::optional<Mat4> Draw(const View& view, const Light& sun);
    void Bind();

private:
    void MakeMemory(int newSize);

    GpuObject texture{GpuObject::Kind::Texture}, framebuffer{GpuObject::Kind::Framebuffer};
    int size = 0;
};
