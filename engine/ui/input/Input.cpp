#include "engine/ui/input/Input.h"
#include "engine/core/time/Clock.h"
#include "engine/render/screen/Screen.h"
#include "engine/ui/input/SystemInput.h"
#include <algorithm>
#include <bitset>
#include <deque>
#include <glm/geometric.hpp>
#include <set>
#include <utility>

namespace {

using Keys = std::bitset<16>;

struct {
    std::vector<Touch> touches;
    std::deque<Touch> events; // with the phases that they bring
    Input::Tap lastTap;

    Keys held, wentDown, wentDownSinceStep;
    Keys nextDown, nextUp;
    bool isInStep = false, isBackUsed = false;
    std::vector<Input::Typed> typed, nextTyped;
    Input::Wheel wheel, nextWheel;
} state;

bool Has(const Keys& keys, Key key) { return keys[size_t(key)]; }

void CountTap(Vec2 position) {
    constexpr double MostPause = 0.3, ReadingPause = 0.5;
    Input::Tap& tap = state.lastTap;
    double now = Clock::UnscaledTime();
    if (now - tap.endTime >= ReadingPause) tap.firstTime = now;
    tap.count = now - tap.time < MostPause && tap.IsNear(position, 1.0f / 15) ? tap.count + 1 : 1;
    tap.time = now;
    tap.position = position;
}

Touch* Find(int id) {
    auto found = std::ranges::find(state.touches, id, &Touch::id);
    return found == state.touches.end() ? nullptr : &*found;
}

// False: the event has to wait, since each touch must be seen to begin and to end.
bool Apply(const Touch& event) {
    Touch* touch = Find(event.id);
    if (event.phase == Touch::Phase::Began) {
        if (touch) return false;
        state.touches.push_back(event);
        return true;
    }
    if (!touch || touch->IsOver()) return true;
    if (touch->phase == Touch::Phase::Began) return false;
    if (event.phase == Touch::Phase::Moved) {
        touch->movement += event.position - touch->position;
        touch->position = event.position;
    }
    touch->phase = event.phase;
    return true;
}

}

const std::vector<Touch>& Input::Touches() { return state.touches; }
const Touch* Input::FindTouch(int id) { return Find(id); }

bool Input::WentDown(Key key) { return Has(state.isInStep ? state.wentDownSinceStep : state.wentDown, key); }
void Input::UseConfirmation() {
    for (Key key : {Key::Return, Key::KeypadEnter}) {
        state.wentDown.reset(size_t(key));
        std::erase_if(state.typed,
                      [&](const Typed& typed) { return typed.text.empty() && typed.key == key; });
    }
}
bool Input::IsHeld(Key key) { return Has(state.held, key); }
float Input::Horizontal() { return float(IsHeld(Key::Right)) - float(IsHeld(Key::Left)); }
float Input::Vertical() { return float(IsHeld(Key::Up)) - float(IsHeld(Key::Down)); }

bool Input::IsBackWanted() { return Has(state.wentDown, Key::Escape) && !state.isBackUsed; }
void Input::UseBack() { state.isBackUsed = true; }

bool Input::Tap::IsNear(Vec2 place, float share) const {
    return glm::distance(position, place) < share * float(std::min(Screen::Width(), Screen::Height()));
}
const Input::Tap& Input::LastTap() { return state.lastTap; }

const std::vector<Input::Typed>& Input::TypedNow() { return state.typed; }

const Input::Wheel& Input::WheelNow() { return state.wheel; }

void Input::Press(int finger, Vec2 position, bool isMouse) {
    CountTap(position); // now, as slow frames draw quick taps apart
    Release(finger);    // in case that its end was lost
    state.events.push_back({.id = finger,
                            .phase = Touch::Phase::Began,
                            .position = position,
                            .tapCount = state.lastTap.count,
                            .isMouse = isMouse});
}
void Input::Move(int finger, Vec2 position) {
    state.events.push_back({.id = finger, .phase = Touch::Phase::Moved, .position = position});
}
void Input::Release(int finger, bool isCancelled) {
    state.lastTap.endTime = Clock::UnscaledTime();
    state.events.push_back(
        {.id = finger, .phase = isCancelled ? Touch::Phase::Cancelled : Touch::Phase::Ended});
}

void Input::TurnWheel(Vec2 position, Vec2 notches) {
    state.nextWheel = {position, state.nextWheel.notches + notches};
}

void Input::PressKey(Key key, bool isRepeated) {
    state.lastTap = {}; // what happens next is not its doing
    state.nextTyped.push_back({"", key});
    if (!isRepeated) state.nextDown.set(size_t(key));
}
void Input::ReleaseKey(Key key) { state.nextUp.set(size_t(key)); }
void Input::CancelAll() {
    std::set<int> fingers;
    for (const Touch& touch : state.touches) fingers.insert(touch.id);
    for (const Touch& event : state.events) fingers.insert(event.id);
    for (int finger : fingers) Release(finger, true);
    state.nextUp = state.held | state.nextDown;
}
void Input::Type(const std::string& text) { state.nextTyped.push_back({text}); }

void Input::BeginFrame() {
    static const bool isListening = (SystemInput::Listen(), true);
    (void)isListening;
    std::erase_if(state.touches, [](const Touch& touch) { return touch.IsOver(); });
    for (Touch& touch : state.touches) {
        touch.phase = Touch::Phase::Stationary;
        touch.movement = {0, 0};
    }
    std::bitset<32> waiting; // fingers whose later events wait as well
    std::erase_if(state.events, [&](const Touch& event) {
        size_t finger = size_t(event.id) % waiting.size();
        if (!waiting[finger]) waiting[finger] = !Apply(event);
        return !waiting[finger];
    });

    state.wentDown = state.nextDown & ~state.held;
    state.held = (state.held | state.nextDown) & ~(state.nextUp & ~state.nextDown);
    // A key that was only touched goes up in the next frame.
    state.nextUp &= state.nextDown;
    state.nextDown.reset();
    state.isBackUsed = false;
    state.wheel = std::exchange(state.nextWheel, {});
    state.typed.clear();
    std::swap(state.typed, state.nextTyped);

    if (Clock::TimeScale() == 0)
        state.wentDownSinceStep.reset();
    else
        state.wentDownSinceStep |= state.wentDown;
}

Input::Step::Step() { state.isInStep = true; }
Input::Step::~Step() {
    state.isInStep = false;
    state.wentDownSinceStep.reset();
}

void Input::Clear() { state = {}; }
