#include "engine/ui/input/SystemInput.h"
#include "engine/core/Device.h"
#include "engine/render/screen/Window.h"
#include "engine/ui/input/Input.h"
#include <SDL.h>
#include <map>
#include <optional>

static std::optional<Key> KeyOf(const SDL_Keysym& symbol) {
    static const std::map<SDL_Keycode, Key> keys = {{SDLK_ESCAPE, Key::Escape},
                                                    {SDLK_AC_BACK, Key::Escape},
                                                    {SDLK_SPACE, Key::Space},
                                                    {SDLK_RETURN, Key::Return},
                                                    {SDLK_KP_ENTER, Key::KeypadEnter},
                                                    {SDLK_LEFT, Key::Left},
                                                    {SDLK_RIGHT, Key::Right},
                                                    {SDLK_UP, Key::Up},
                                                    {SDLK_DOWN, Key::Down},
                                                    {SDLK_x, Key::X},
                                                    {SDLK_BACKSPACE, Key::Backspace},
                                                    {SDLK_DELETE, Key::Delete},
                                                    {SDLK_HOME, Key::Home},
                                                    {SDLK_END, Key::End}};
    auto found = keys.find(symbol.sym);
    return found == keys.end() ? std::nullopt : std::optional(found->second);
}

// The mouse counts in the window's points, from the top.
static Vec2 ToPixels(uint32_t windowId, int x, int y) {
    int width = 1, height = 1;
    SDL_GetWindowSize(SDL_GetWindowFromID(windowId), &width, &height);
    return Vec2(float(x) / float(width), 1 - float(y) / float(height)) * Vec2(Window::Size());
}

// Small numbers for the fingers on the screen, the lowest free one for a new one.
static int FingerOf(SDL_FingerID id, bool isOver) {
    static std::map<int, SDL_FingerID> fingers;
    int number = 0;
    for (auto& [known, finger] : fingers) {
        if (finger == id) {
            int found = known;
            if (isOver) fingers.erase(known);
            return found;
        }
        if (known == number) ++number;
    }
    if (!isOver) fingers[number] = id;
    return number;
}

static bool IsLatin(SDL_Keycode symbol) { return symbol >= SDLK_a && symbol <= SDLK_z; }

// By its place too: layouts of other scripts have no such letter.
static bool IsWithControl(const SDL_KeyboardEvent& event, SDL_Keycode letter, SDL_Scancode place) {
    return event.type == SDL_KEYDOWN && (event.keysym.mod & KMOD_CTRL) &&
           (event.keysym.sym == letter || (event.keysym.scancode == place && !IsLatin(event.keysym.sym)));
}

// Letters of other scripts are told as text all the same.
static bool isControlHeld = false;

static void HandleKey(const SDL_KeyboardEvent& event) {
    isControlHeld = event.keysym.mod & KMOD_CTRL;
    if (IsWithControl(event, SDLK_v, SDL_SCANCODE_V)) return Input::Type(Device::Clipboard());
    if (IsWithControl(event, SDLK_a, SDL_SCANCODE_A)) {
        Input::PressKey(Key::SelectAll);
        return Input::ReleaseKey(Key::SelectAll);
    }
    auto key = KeyOf(event.keysym);
    if (!key) return;
    if (event.type == SDL_KEYDOWN)
        Input::PressKey(*key, event.repeat);
    else
        Input::ReleaseKey(*key);
}

static void HandleButton(const SDL_MouseButtonEvent& event) {
    if (event.which == SDL_TOUCH_MOUSEID || event.button != SDL_BUTTON_LEFT) return;
    if (event.type == SDL_MOUSEBUTTONDOWN)
        Input::Press(0, ToPixels(event.windowID, event.x, event.y), true);
    else
        Input::Release(0);
}

static void HandleFinger(const SDL_TouchFingerEvent& event) {
    int finger = FingerOf(event.fingerId, event.type == SDL_FINGERUP);
    Vec2 place = Vec2(event.x, 1 - event.y) * Vec2(Window::Size());
    if (event.type == SDL_FINGERDOWN)
        Input::Press(finger, place);
    else if (event.type == SDL_FINGERMOTION)
        Input::Move(finger, place);
    else
        Input::Release(finger);
}

static void Handle(const SDL_Event& event) {
    switch (event.type) {
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
        HandleButton(event.button);
        break;
    case SDL_MOUSEMOTION:
        if (event.motion.which != SDL_TOUCH_MOUSEID && (event.motion.state & SDL_BUTTON_LMASK))
            Input::Move(0, ToPixels(event.motion.windowID, event.motion.x, event.motion.y));
        break;
    case SDL_MOUSEWHEEL:
        Input::TurnWheel(ToPixels(event.wheel.windowID, event.wheel.mouseX, event.wheel.mouseY),
                         {event.wheel.preciseX, event.wheel.preciseY});
        break;
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP:
        HandleFinger(event.tfinger);
        break;
    case SDL_KEYDOWN:
    case SDL_KEYUP:
        HandleKey(event.key);
        break;
    case SDL_WINDOWEVENT:
        if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) Input::CancelAll();
        break;
    case SDL_TEXTINPUT:
        if (!isControlHeld) Input::Type(event.text.text);
        break;
    }
}

void SystemInput::Listen() {
    Window::OnEvent().Add(Handle);
    EndTyping(); // SDL begins with it, and then a phone shows no keyboard for the first field
}

void SystemInput::BeginTyping() {
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_StartTextInput();
}
void SystemInput::EndTyping() {
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_StopTextInput();
}
