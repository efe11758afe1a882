#include "engine/render/screen/Screen.h"
#include "engine/core/Log.h"
#include "engine/core/time/Clock.h"
#include "engine/render/Camera.h"
#include "engine/render/View.h"
#include "engine/render/effects/Effects.h"
#include "engine/render/gpu/DrawList.h"
#include "engine/render/gpu/Properties.h"
#include "engine/render/light/Illumination.h"
#include "engine/render/pictures/RenderTexture.h"
#include "engine/render/screen/Quality.h"
#include "engine/render/screen/Window.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/assets/Assets.h"
#include <glm/gtc/matrix_transform.hpp>

static int wantedFrames = 0, capturedScale = 0; // 0: nothing is being captured
static int capturedSamples = 0;

glm::ivec2 Screen::Size() { return Window::Size(); }

RenderTexture& Screen::Target() {
    static RenderTexture& target = *new RenderTexture({.name = "screen"});
    int samples = capturedScale > 0 ? capturedSamples : Window::IsSoftware() ? 0 : Quality::samples;
    target.SetSize(int(float(Width()) * Scale()), int(float(Height()) * Scale()), samples);
    return target;
}

float Screen::Scale() { return float(std::max(capturedScale, 1)); }

void Screen::DrawNextFrames(int count) { wantedFrames = count; }

static void DrawInterface(DrawList& list) {
    View view;
    Vec2 size(Screen::Size());
    view.scale = Screen::Scale();
    view.viewport = {{0, 0}, size * view.scale};
    view.projection = glm::ortho(0.0f, size.x, 0.0f, size.y, -10000.0f, 10000.0f);
    list.Gather(view);
    Illumination none;
    list.Run(view, none);
}

// Making a program ready takes a while: it is done while a scene is loading behind its cover.
static void PrepareNextShader() {
    static const std::vector<std::string> names = Assets::Names("shaders");
    static size_t next = 0;
    if (next == names.size() || !Scenes::IsLoading()) return;
    Effects::Cover(names[next++], nullptr, {}, {{0, 0}, {1, 1}});
}

static void DrawAll() {
    static DrawList& list = *new DrawList;
    RenderTexture& target = Screen::Target();
    target.Begin();
    PrepareNextShader();
    target.Clear(Color(0, 0, 0), {{0, 0}, {target.Width(), target.Height()}});
    Camera::RenderAll();
    target.Begin();
    DrawInterface(list);
}

void Screen::RunFrame() {
    if (wantedFrames > 0)
        --wantedFrames;
    else if (Clock::IsVirtual() || !Window::IsVisible())
        return;
    DrawAll();
    Window::Show(Target());
}

Picture Screen::Capture(int scale, bool isSmooth) {
    Window::NeedContext();
    capturedScale = std::max(std::min(scale, Window::LargestTexture() / std::max(Width(), Height())), 1);
    capturedSamples = isSmooth ? 8 : 0;
    Log::Guarded("capture", DrawAll);
    Picture picture = Target().Read();
    capturedScale = 0;
    return picture;
}
