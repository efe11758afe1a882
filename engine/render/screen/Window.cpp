#include "engine/render/screen/Window.h"
#include "engine/core/Device.h"
#include "engine/core/Error.h"
#include "engine/core/time/Clock.h"
#include "engine/files/Preferences.h"
#include "engine/render/pictures/RenderTexture.h"
#include "engine/render/pictures/Sprite.h"
#include "engine/render/screen/Drawing.h"
#include "engine/scene/Lifecycle.h"
#include "engine/scene/assets/Assets.h"
#include <GLES3/gl3.h>
#include <SDL.h>
#include <algorithm>
#include <cstdlib>
#include <string>

namespace {

constexpr const char *WidthKey = "window_width", *HeightKey = "window_height";
constexpr glm::ivec2 SmallestSize(240, 320);

constexpr GLenum ContextLost = 0x0507; // as an error, where the system tells of it

struct {
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    bool isOffscreen = false, isSoftware = false, isPaused = false, wasClosed = false;
    bool hasFocus = true; // until the system takes it away
    glm::ivec2 size{750, 1334};
    Event<const SDL_Event&> onEvent;
} state;

[[noreturn]] void Fail(const std::string& what) { throw Error(what + ": " + SDL_GetError()); }

void MakeContext() {
    state.context = SDL_GL_CreateContext(state.window);
    if (!state.context) Fail("the screen cannot be drawn on with OpenGL ES 3");
    std::string& gpu = Device::Info().gpu;
    gpu = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    state.isSoftware = gpu.find("llvmpipe") != std::string::npos || gpu.find("softpipe") != std::string::npos;
    GpuObject::ContextWasMade();
    Drawing::Repeat();
}

void TryWindow(const SDL_Rect& place, uint32_t flags) {
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    state.window = SDL_CreateWindow("Kestrow", place.x, place.y, place.w, place.h, flags | SDL_WINDOW_OPENGL);
    if (!state.window) Fail("the window cannot be opened");
    MakeContext();
}

// Old chips know only OpenGL ES 2. There, the game is drawn in software.
void MakeWindow(const SDL_Rect& place, uint32_t flags) {
    constexpr const char* SoftwareWish = "LIBGL_ALWAYS_SOFTWARE";
    try {
        return TryWindow(place, flags);
    } catch (const Error&) {
        if (state.window) SDL_DestroyWindow(state.window);
    }
    setenv(SoftwareWish, "1", true);
    TryWindow(place, flags);
    unsetenv(SoftwareWish); // a browser that the game opens may use the chip
}

// As large as the last time, or else as it can be in the game's shape; it fits between the desktop's panels
// with its frame.
SDL_Rect FirstPlace() {
    SDL_Rect area{0, 0, 750, 1334};
    SDL_GetDisplayUsableBounds(0, &area);
    // Wayland doesn't tell where the desktop's panels lie.
    const bool hidesPanels = SDL_GetCurrentVideoDriver() == std::string("wayland");
    const int frameHeight = hidesPanels ? 100 : 40;
    glm::ivec2 largest(area.w, area.h - frameHeight);
    int height = std::min(largest.y, area.w * 1334 / 750);
    glm::ivec2 wanted(Preferences::GetInt(WidthKey, height * 750 / 1334),
                      Preferences::GetInt(HeightKey, height));
    glm::ivec2 size = glm::max(glm::min(wanted, largest), SmallestSize);
    return {area.x + (largest.x - size.x) / 2, area.y + (largest.y - size.y) / 2, size.x, size.y};
}

void RememberSize() {
    if (state.isOffscreen || (SDL_GetWindowFlags(state.window) & SDL_WINDOW_MAXIMIZED)) return;
    glm::ivec2 size(0);
    SDL_GetWindowSize(state.window, &size.x, &size.y);
    // SDL doesn't tell when the desktop has made it fill the screen.
    SDL_Rect screen{};
    SDL_GetDisplayBounds(SDL_GetWindowDisplayIndex(state.window), &screen);
    if (size == glm::ivec2(screen.w, screen.h)) return;
    Preferences::SetInt(WidthKey, size.x);
    Preferences::SetInt(HeightKey, size.y);
}

void SetIcon(const Picture& picture) {
    SDL_Surface* icon =
        SDL_CreateRGBSurfaceWithFormat(0, picture.width, picture.height, 32, SDL_PIXELFORMAT_RGBA32);
    if (!icon) return;
    for (int y = 0; y < picture.height; ++y)
        std::copy_n(picture.At(0, picture.height - 1 - y), picture.width * 4,
                    static_cast<uint8_t*>(icon->pixels) + y * icon->pitch);
    SDL_SetWindowIcon(state.window, icon);
    SDL_FreeSurface(icon);
}

void SetPaused(bool paused) {
    if (paused == state.isPaused) return;
    state.isPaused = paused;
    Clock::Hold(paused); // a race waits for whoever puts the game away
    Lifecycle::TellAll(&Component::OnPaused, paused);
}

void SetFocus(bool hasFocus) {
    state.hasFocus = hasFocus;
    Lifecycle::TellAll(&Component::OnFocus, hasFocus);
}

void Handle(const SDL_Event& event) {
    switch (event.type) {
    case SDL_QUIT:
        RememberSize();
        state.wasClosed = true;
        break;
    case SDL_APP_LOWMEMORY:
        Lifecycle::TellAll(&Component::OnLowMemory);
        break;
    case SDL_RENDER_DEVICE_RESET:
        GpuObject::ContextWasMade();
        Drawing::Repeat();
        break;
    case SDL_WINDOWEVENT:
        Drawing::Repeat(); // the system may have lost what was shown
        switch (event.window.event) {
        case SDL_WINDOWEVENT_SIZE_CHANGED:
            SDL_GL_GetDrawableSize(state.window, &state.size.x, &state.size.y);
            break;
        case SDL_WINDOWEVENT_MINIMIZED:
        case SDL_WINDOWEVENT_HIDDEN:
            SetPaused(true);
            break;
        case SDL_WINDOWEVENT_RESTORED:
        case SDL_WINDOWEVENT_SHOWN:
            SetPaused(false);
            break;
        case SDL_WINDOWEVENT_FOCUS_GAINED:
            SetFocus(true);
            break;
        case SDL_WINDOWEVENT_FOCUS_LOST:
            SetFocus(false);
            break;
        }
        break;
    }
    state.onEvent.Raise(event);
}

}

void Window::Open() {
    SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");
    // Or KDE does without its desktop effects for as long as the game is open.
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1"); // who comes back by a click means it
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");  // a game left open keeps no desktop awake
    bool hasVideo = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
    std::string driver = hasVideo ? SDL_GetCurrentVideoDriver() : "";
    // These stand in by themselves where no screen is found.
    if (!hasVideo || driver == "offscreen" || driver == "dummy") {
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        throw Error("there is no screen to open a window on");
    }
    MakeWindow(FirstPlace(), SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    SDL_SetWindowMinimumSize(state.window, SmallestSize.x, SmallestSize.y);
    SetIcon(Assets::Load<Sprite>("icons/window")->texture->Read());
    SDL_GL_SetSwapInterval(1);
    SDL_GL_GetDrawableSize(state.window, &state.size.x, &state.size.y);
}

void Window::OpenOffscreen(glm::ivec2 size, bool asksWasClosed) {
    state.isOffscreen = true;
    state.size = size;
    if (state.window) return;
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, asksWasClosed ? "0" : "1");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) Fail("nothing can be drawn offscreen");
    MakeWindow({0, 0, 16, 16}, 0); // only the context is wanted
}

void Window::Close() {
    GpuObject::ContextWasLost();
    if (state.context) SDL_GL_DeleteContext(state.context);
    if (state.window) SDL_DestroyWindow(state.window);
    state.context = nullptr;
    state.window = nullptr;
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

int Window::LargestTexture() {
    NeedContext();
    int texture = 0, buffer = 0;
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &texture);
    glGetIntegerv(GL_MAX_RENDERBUFFER_SIZE, &buffer);
    return std::min(texture, buffer);
}

glm::ivec2 Window::Size() { return glm::max(state.size, 1); }
bool Window::IsVisible() { return !state.isPaused; }
bool Window::IsAttended() { return !state.isPaused && state.hasFocus; }
bool Window::IsSoftware() { return state.isSoftware; }
bool Window::WasClosed() { return state.wasClosed; }
Event<const SDL_Event&>& Window::OnEvent() { return state.onEvent; }

void Window::RunEvents() {
    if (!state.window) return;
    SDL_Event event;
    while (SDL_PollEvent(&event)) Handle(event);
}

void Window::NeedContext() {
    if (!state.window) OpenOffscreen(state.size);
}

void Window::ReplaceContext() {
    GpuObject::ContextWasLost();
    SDL_GL_DeleteContext(state.context);
    MakeContext();
}

void Window::Show(const RenderTexture& picture) {
    if (state.isOffscreen) return;
    picture.CopyTo(0, state.size.x, state.size.y);
    // Ends the game when the X server has gone: drawing in software would wait for it forever.
    SDL_PumpEvents();
    SDL_GL_SwapWindow(state.window);
    if (glGetError() == ContextLost) ReplaceContext();
}
