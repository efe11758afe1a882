#pragma once
#include "engine/render/View.h"
#include "engine/render/gpu/GpuObject.h"

class Fingerprint;
class Light;

// How far the sun sees into a scene: what lies behind that is in shadow. It is drawn anew for every picture,
// as finely as that shows it.
class ShadowMap {
public:
    // False: none casts a shadow that the view could show.
    bool Draw(const View& view, const Light& sun);
    void Bind();
    static void AddCasters(Fingerprint& print, const View& view, const Light& sun);

    Mat4 toMap{1};       // from places relative to the view's position
    float lastTexel = 1; // that is in use, along both sides: its middle

private:
    void MakeMemory(int wantedSide);

    GpuObject texture{GpuObject::Kind::Texture}, framebuffer{GpuObject::Kind::Framebuffer};
    int side = 0;
};
