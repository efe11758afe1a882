#include "engine/render/screen/Screen.h"
#include "engine/core/Log.h"
#include "engine/core/time/Clock.h"
#include "engine/render/Camera.h"
#include "engine/render/View.h"
#include "engine/render/effects/Effects.h"
#include "engine/render/gpu/DrawList.h"
#include "engine/render/gpu/Fingerprint.h"
#include "engine/render/gpu/GpuObject.h"
#include "engine/render/gpu/Refillable.h"
#include "engine/render/light/Illumination.h"
#include "engine/render/pictures/RenderTexture.h"
#include "engine/render/screen/Drawing.h"
#include "engine/render/screen/Quality.h"
#include "engine/render/screen/Raster.h"
#include "engine/render/screen/ShownCameras.h"
#include "engine/render/screen/Window.h"
#include <GLES3/gl3.h>
#include <algorithm>
#include <glm/gtc/matrix_transform.hpp>

static int wantedFrames = 0, capturedScale = 0; // 0: nothing is being captured
static int capturedSamples = 0;
static std::vector<uint64_t> lastFrame; // the fingerprints of its parts

glm::ivec2 Screen::Size() { return Window::Size(); }

RenderTexture& Screen::Target() {
    static RenderTexture& target = *new RenderTexture({.name = "screen"});
    int samples = capturedScale > 0 ? capturedSamples : Window::IsSoftware() ? 0 : Quality::samples;
    target.SetSize(int(float(Width()) * Scale()), int(float(Height()) * Scale()), samples);
    return target;
}

float Screen::Scale() { return float(std::max(capturedScale, 1)); }

void Screen::DrawNextFrames(int count) { wantedFrames = count; }

void Drawing::Repeat() { lastFrame.clear(); }
bool Drawing::IsOn() { return wantedFrames > 0 || (!Clock::IsVirtual() && Window::IsVisible()); }

namespace {

// What is to be drawn: the pictures of all cameras, and the interface over them.
class Frame {
public:
    Frame() {
        Vec2 size(Screen::Size());
        view.scale = Screen::Scale();
        view.viewport = {{0, 0}, size * view.scale};
        view.projection = glm::ortho(0.0f, size.x, 0.0f, size.y, -10000.0f, 10000.0f);
        interface.Gather(view);
        interface.DropHidden(view);
        ShownCameras::Choose(interface, view);
    }

    // Compares it part by part with the last one. At the first that differs, the others are not looked at: a
    // frame that moves costs next to nothing here.
    bool IsNew() {
        Fingerprint places, panels;
        places.Add(view.viewport);
        places.Add(GpuObject::CurrentContext());
        for (auto& camera : ShownCameras::InOrder()) ShownCameras::AddPlace(places, *camera);
        if (IsNew(places)) return true;
        interface.AddTo(panels, view);
        if (IsNew(panels)) return true;
        return std::ranges::any_of(ShownCameras::InOrder(), [&](const Ref<Camera>& camera) {
            Fingerprint scene;
            ShownCameras::AddScene(scene, *camera);
            return IsNew(scene);
        });
    }

    // False when nothing looks different.
    bool Draw() const {
        bool isAll = ShownCameras::AreOnScreen() || lastFrame.empty();
        bool isDrawn = isAll ? DrawAll() : DrawChanges();
        lastFrame = parts;
        return isDrawn;
    }

private:
    bool DrawAll() const {
        Refillable::BeginPicture();
        RenderTexture& target = Screen::Target();
        target.Begin();
        target.Clear(Color(0, 0, 0), {{0, 0}, {target.Width(), target.Height()}});
        ShownCameras::Draw();
        // What is captured has several samples of each pixel, if it is to be smooth.
        if (Window::IsSoftware() && capturedScale == 0 && ShownCameras::ShowEdges())
            Effects::SmoothEdges(target);
        target.Begin();
        Illumination none;
        interface.Run(view, none);
        lastInterface = {};
        return true;
    }

    // Only where the interface, which is all that shows, has changed.
    bool DrawChanges() const {
        ShownCameras::Draw();
        Raster raster(view.viewport.size);
        interface.AddTo(raster, view);
        RenderTexture& target = Screen::Target();
        bool isKept = target.Content() == lastContent;
        std::vector<Rect> areas = raster.Differences(isKept ? lastInterface : Raster());
        if (areas.empty()) return false;
        target.Begin();
        for (const Rect& area : areas) target.Clear(Color(0, 0, 0), area);
        Illumination none;
        interface.Run(view, none, areas);
        lastInterface = std::move(raster);
        lastContent = target.Content();
        return true;
    }

    bool IsNew(const Fingerprint& part) {
        size_t index = parts.size();
        parts.push_back(part.Number());
        return index >= lastFrame.size() || lastFrame[index] != part.Number();
    }

    static inline DrawList& interface = *new DrawList;
    static inline Raster lastInterface; // none when cameras have drawn behind it
    static inline uint64_t lastContent = 0;

    View view;
    std::vector<uint64_t> parts;
};

}

void Screen::RunFrame() {
    if (!Drawing::IsOn()) return;
    if (wantedFrames > 0) --wantedFrames;
    Window::NeedContext();
    Frame frame;
    if (frame.IsNew() && frame.Draw()) Window::Show(Target());
}

void Screen::Rehearse() {
    if (!Drawing::IsOn()) return;
    ShownCameras::DrawAll();
    if (Window::IsSoftware()) Effects::SmoothEdges(Target());
    // What the last scene has left, and what the driver needs only to make programs.
    Refillable::FreeUnseen();
    glReleaseShaderCompiler();
}

Picture Screen::Capture(int scale, bool isSmooth) {
    Window::NeedContext();
    capturedScale = std::max(std::min(scale, Window::LargestTexture() / std::max(Width(), Height())), 1);
    capturedSamples = isSmooth ? 8 : 0;
    Log::Guarded("capture", [] { Frame().Draw(); });
    Picture picture = Target().Read();
    capturedScale = 0;
    Drawing::Repeat(); // the target has another size now
    return picture;
}
