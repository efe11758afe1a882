#include "engine/render/Screen.h"
#include "engine/core/Clock.h"
#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"
#include "engine/render/Illumination.h"
#include "engine/render/RenderTexture.h"
#include "engine/render/View.h"
#include "engine/render/Window.h"
#include <glm/gtc/matrix_transform.hpp>

static int wantedFrames = 0;

glm::ivec2 Screen::Size() { return Window::Size(); }

RenderTexture& Screen::Target() {
    static RenderTexture& target = *new RenderTexture({.name = "screen"});
    target.SetSize(Width(), Height());
    return target;
}

void Screen::DrawNextFrames(int count) { wantedFrames = count; }

static void DrawInterface(DrawList& list) {
    View view;
    view.viewport = {{0, 0}, Vec2(Screen::Size())};
    view.projection = glm::ortho(0.0f, view.viewport.size.x, 0.0f, view.viewport.size.y, -10000.0f, 10000.0f);
    list.Gather(view);
    Illumination none;
    list.Run(view, none);
}

void Screen::RunFrame() {
    if (wantedFrames > 0)
        --wantedFrames;
    else if (Clock::IsVirtual() || !Window::IsVisible())
        return;
    static DrawList& list = *new DrawList;
    Target().Begin();
    Target().Clear(Color(0, 0, 0), {{0, 0}, Size()});
    Camera::RenderAll();
    Target().Begin();
    DrawInterface(list);
    Window::Show(Target());
}

Picture Screen::Capture() { return Target().Read(); }
