#include "engine/render/effects/Effects.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/render/StageRoot.h"
#include "engine/render/gpu/DrawList.h"
#include "engine/render/gpu/Fingerprint.h"
#include "engine/render/light/Illumination.h"
#include "engine/render/screen/Screen.h"
#include "engine/scene/Object.h"
#include "engine/scene/assets/Assets.h"
#include <GLES3/gl3.h>
#include <algorithm>
#include <cmath>

REGISTER_COMPONENT(EffectVolume);
REGISTER_COMPONENT(Blur);

static std::vector<const EffectVolume*> volumes;

void EffectVolume::OnEnabled() { volumes.push_back(this); }
void EffectVolume::OnDisabled() { std::erase(volumes, this); }

void Effects::Cover(const std::string& shader, const Texture* texture, const Properties& values,
                    const Rect& area) {
    static DrawList& list = *new DrawList;
    Material material(Assets::Load<Shader>(shader));
    View view;
    view.viewport = area;
    const Mesh& mesh = Mesh::WholePicture();
    list.Clear();
    list.Add({.mesh = &mesh,
              .part = mesh.parts[0],
              .material = &material,
              .texture = texture,
              .overrides = &values});
    Illumination none;
    list.Run(view, none);
}

static RenderTexture& BlurredPicture() {
    static RenderTexture& blurred = *new RenderTexture({.depthBits = 0, .name = "blur"});
    return blurred;
}

// A small copy of a picture, the more blurred the greater the size is.
static const Texture& Blurred(const RenderTexture& picture, float size) {
    constexpr int Reduction = 4;
    RenderTexture& first = BlurredPicture();
    static RenderTexture& second = *new RenderTexture({.depthBits = 0, .name = "blur"});
    Vec2 pixels(std::max(picture.Width() / Reduction, 1), std::max(picture.Height() / Reduction, 1));
    auto draw = [&](RenderTexture& to, const Texture& from, Vec2 step) {
        to.SetSize(int(pixels.x), int(pixels.y));
        to.Begin();
        Properties values;
        values.SetVector("pace", Vec4(step / pixels, 0, 0));
        Effects::Cover("shaders#blur", &from, values, {{0, 0}, pixels});
    };
    float step = size / Reduction;
    draw(first, picture, {0.25f, 0.25f});
    draw(second, first, {step, 0});
    draw(first, second, {0, step});
    return first;
}

void Effects::SmoothEdges(RenderTexture& picture) {
    static RenderTexture& smooth = *new RenderTexture({.depthBits = 0, .name = "smooth"});
    int width = picture.Width(), height = picture.Height();
    smooth.SetSize(std::max(smooth.Width(), width), std::max(smooth.Height(), height));
    smooth.Begin();
    // The outermost pixels stay: they lack neighbours.
    Cover("shaders#smooth", &picture, {}, {{1, 1}, {width - 2, height - 2}});
    picture.Bind(0, false);
    glCopyTexSubImage2D(GL_TEXTURE_2D, 0, 1, 1, 1, 1, width - 2, height - 2);
}

static float BlurOf(const Camera& camera) {
    const Blur* blur = camera.Get<Blur>();
    return blur && blur->IsActiveAndEnabled() ? blur->size : 0;
}

bool Effects::Blurs(const Camera& camera) { return BlurOf(camera) > 0; }

// Nobody else may have blurred anything since, and the screen must still be as large.
static uint64_t StillNumber() {
    const RenderTexture& screen = Screen::Target();
    Fingerprint number;
    number.Add(BlurredPicture().Content());
    number.Add(GpuObject::CurrentContext());
    number.Add(glm::ivec2(screen.Width(), screen.Height()));
    return number.Number();
}

uint64_t Effects::StillPicture(const Camera& camera) {
    const Blur* blur = Blurs(camera) ? camera.Get<Blur>() : nullptr;
    return blur && blur->standsStill && blur->kept == StillNumber() ? blur->kept : 0;
}

static void CoverWith(RenderTexture& picture, const char* shader, const Texture* texture,
                      const Properties& values) {
    picture.Begin();
    Effects::Cover(shader, texture, values, {{0, 0}, {picture.Width(), picture.Height()}});
}

void Effects::RepeatStill(RenderTexture& picture) {
    CoverWith(picture, "shaders#covering", &BlurredPicture(), {});
}

static std::vector<const EffectVolume*> VolumesFor(const View& view) {
    std::vector<const EffectVolume*> found;
    for (const EffectVolume* volume : volumes)
        if (StageRoot::Of(*volume->object) == view.stage && view.camera == Camera::Main())
            found.push_back(volume);
    return found;
}

void Effects::AddTo(Fingerprint& print, const View& view) {
    print.Add(BlurOf(*view.camera));
    for (const EffectVolume* volume : VolumesFor(view)) {
        print.Add(volume->vignette.isOn ? volume->vignette.intensity : 0);
        print.Add(volume->depthOfField.isOn ? volume->depthOfField.aperture : 2);
        print.Add(volume->depthOfField.focusDistance);
    }
}

void Effects::Apply(const View& view, RenderTexture& picture) {
    if (float size = BlurOf(*view.camera); size > 0) {
        CoverWith(picture, "shaders#covering", &Blurred(picture, size), {});
        const Blur& blur = *view.camera->Get<Blur>();
        if (blur.standsStill) blur.kept = StillNumber();
    }

    for (const EffectVolume* volume : VolumesFor(view)) {
        if (const auto& depth = volume->depthOfField; depth.isOn && depth.aperture < 2) {
            Properties values;
            values.SetTexture("depth", picture.Depth());
            values.SetVector("focus", {view.projection[3][2], view.projection[2][2], depth.focusDistance,
                                       2 - depth.aperture});
            const Texture& blurred = Blurred(picture, 4);
            picture.BeginOver();
            Cover("shaders#depth_of_field", &blurred, values, {{0, 0}, {picture.Width(), picture.Height()}});
        }
        if (const auto& vignette = volume->vignette; vignette.isOn && vignette.intensity > 0) {
            Properties values;
            values.SetFloat("intensity", vignette.intensity);
            CoverWith(picture, "shaders#vignette", nullptr, values);
        }
    }
}
