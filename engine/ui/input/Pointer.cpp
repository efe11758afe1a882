#include "engine/ui/input/Pointer.h"
#include "engine/core/Log.h"
#include "engine/core/time/Clock.h"
#include "engine/render/screen/Screen.h"
#include "engine/scene/Object.h"
#include "engine/ui/input/HitTest.h"
#include "engine/ui/input/Input.h"
#include <algorithm>
#include <glm/geometric.hpp>
#include <utility>

namespace {

// What one finger does, from its first touch on.
struct Finger {
    PointerEvent event;
    Ref<Object> pressed;              // got the touch
    Vec2 pressedPlace{0, 0};          // where that was
    Ref<Object> dragged;              // got the drag, or would get it
    std::vector<Ref<Object>> entered; // with all that they lie in
    bool isNoTap = false;             // what it touches was moving, or has moved since
};
std::vector<Finger> fingers;
Ref<Object> firstPressed; // by the first of several quick taps
double lastHeard;         // when a tap has pressed that

template <class Target> bool Has(const Object& object) {
    return std::ranges::any_of(object.Components(), [](auto& component) {
        return component->IsActiveAndEnabled() && dynamic_cast<Target*>(component.get());
    });
}

template <class Target> Object* FindAround(Object* object) {
    while (object && !Has<Target>(*object)) object = object->Parent();
    return object;
}

template <class Target, class Action> void Tell(const Ref<Object>& object, const Action& action) {
    if (!object) return;
    std::vector<Ref<Component>> listeners;
    for (auto& component : object->Components())
        if (dynamic_cast<Target*>(component.get())) listeners.emplace_back(component.get());
    for (auto& listener : listeners)
        if (listener && listener->IsActiveAndEnabled())
            Log::Guarded("a touch", [&] { action(dynamic_cast<Target&>(*listener)); });
}

// Asks from the inside out, until one says yes: that one, or none.
template <class Question> Ref<Object> AskAround(Ref<Object> around, const Question& question) {
    bool isYes = false;
    while (around) {
        Tell<DragTarget>(around, [&](DragTarget& target) { isYes |= question(target); });
        if (isYes) break;
        around = around ? FindAround<DragTarget>(around->Parent()) : nullptr;
    }
    return around;
}

void UpdateEntered(Finger& finger, Object* hit) {
    auto exited = finger.entered;
    std::erase_if(exited,
                  [&](const Ref<Object>& object) { return !object || (hit && hit->IsInside(*object)); });
    for (auto& object : exited) {
        std::erase(finger.entered, object);
        Tell<PressTarget>(object, [&](PressTarget& target) { target.OnPointerExit(finger.event); });
    }
    std::vector<Ref<Object>> around;
    for (Object* object = FindAround<PressTarget>(hit); object;
         object = FindAround<PressTarget>(object->Parent()))
        if (std::ranges::find(finger.entered, Ref(object)) == finger.entered.end())
            around.emplace_back(object);
    for (auto& object : around) {
        finger.entered.push_back(object);
        Tell<PressTarget>(object, [&](PressTarget& target) { target.OnPointerEnter(finger.event); });
    }
}

void Begin(const Touch& touch) {
    Finger finger;
    finger.event = {.id = touch.id, .pressPosition = touch.position, .position = touch.position};
    Object* hit = Pointer::Find(touch.position);
    finger.pressed = FindAround<PressTarget>(hit);
    // Quick taps are all meant for what the first one has touched, not for what that has brought there. But
    // whoever goes on for a second must be heard again.
    double now = Clock::UnscaledTime();
    if (touch.tapCount == 1 || now - lastHeard > 1) firstPressed = finger.pressed;
    if (finger.pressed == firstPressed)
        lastHeard = now;
    else
        finger.pressed = nullptr;
    if (finger.pressed) finger.pressedPlace = finger.pressed->transform.Position();
    finger.dragged = FindAround<DragTarget>(hit);
    UpdateEntered(finger, hit);
    Tell<PressTarget>(finger.pressed, [&](PressTarget& target) { target.OnPointerDown(finger.event); });
    AskAround(finger.dragged, [&](DragTarget& target) {
        finger.isNoTap |= target.OnDragPossible(finger.event);
        return false; // all shall hear it
    });
    fingers.push_back(std::move(finger));
}

// Who declines is asked again as the finger goes on.
void StartDrag(Finger& finger) {
    Ref taker =
        AskAround(finger.dragged, [&](DragTarget& target) { return target.OnDragStart(finger.event); });
    if (!taker) return;
    for (Finger& other : fingers) // it follows the latest one alone
        if (other.event.isDragging && other.dragged == taker) other.dragged = {};
    finger.dragged = taker;
    finger.event.isDragging = true;
}

void Move(Finger& finger, const Touch& touch) {
    finger.event.position = touch.position;
    finger.event.movement = touch.movement;
    UpdateEntered(finger, Pointer::Find(touch.position));
    if (!finger.event.isDragging &&
        glm::distance(touch.position, finger.event.pressPosition) > Pointer::Slip())
        StartDrag(finger);
    if (!finger.event.isDragging) return;
    Tell<DragTarget>(finger.dragged, [&](DragTarget& target) { target.OnDrag(finger.event); });
    for (Finger& other : fingers)
        other.isNoTap |= finger.dragged && other.pressed && other.pressed->IsInside(*finger.dragged);
}

void End(Finger& finger, bool isCancelled) {
    if (finger.event.isDragging)
        Tell<DragTarget>(finger.dragged, [&](DragTarget& target) { target.OnDragEnd(finger.event); });
    // What ends far from where it began is no tap, even where nothing has followed the finger. Nor is one on
    // what has moved away, as when another finger has turned the page.
    auto isFar = [](Vec2 from, Vec2 to) { return !Input::Tap{.position = from}.IsNear(to, 0.1f); };
    finger.isNoTap |= isFar(finger.event.pressPosition, finger.event.position) ||
                      (finger.pressed && isFar(finger.pressedPlace, finger.pressed->transform.Position()));
    finger.event.isDragging |= finger.isNoTap;
    bool isClick = !isCancelled && !finger.event.isDragging && finger.pressed &&
                   std::ranges::find(finger.entered, finger.pressed) != finger.entered.end();
    if (isCancelled) UpdateEntered(finger, nullptr);
    Tell<PressTarget>(finger.pressed, [&](PressTarget& target) { target.OnPointerUp(finger.event); });
    UpdateEntered(finger, nullptr);
    if (isClick)
        Tell<PressTarget>(finger.pressed, [&](PressTarget& target) { target.OnPointerClick(finger.event); });
}

bool Roll(Vec2 pixel, Vec2 notches) {
    return bool(AskAround(FindAround<DragTarget>(Pointer::Find(pixel)),
                          [&](DragTarget& target) { return target.OnWheel(notches); }));
}

}

float Pointer::Slip() { return float(Screen::Height()) / 75; }

Object* Pointer::Find(Vec2 pixel) { return HitTest(pixel).Run(); }

void Pointer::RunAll() {
    // Where nothing scrolls up and down, the common wheel serves for what scrolls sideways.
    if (auto [pixel, notches] = Input::WheelNow(); notches != Vec2(0) && !Roll(pixel, notches))
        Roll(pixel, {-notches.y, 0});
    for (const Touch& touch : std::vector(Input::Touches())) {
        auto known =
            std::ranges::find(fingers, touch.id, [](const Finger& finger) { return finger.event.id; });
        if (touch.phase == Touch::Phase::Began) {
            Begin(touch);
        } else if (known != fingers.end()) {
            // Out of the list meanwhile: those left in it are the other fingers.
            Finger finger = std::move(*known);
            fingers.erase(known);
            if (touch.movement != Vec2(0)) Move(finger, touch); // also when it ends in the same frame
            if (touch.IsOver())
                End(finger, touch.phase == Touch::Phase::Cancelled);
            else
                fingers.push_back(std::move(finger));
        }
    }
}

void Pointer::Clear() { fingers.clear(); }
