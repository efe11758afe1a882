#include "game/garage/profile/DragToRotateObject.h"
#include "engine/core/time/Clock.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/screen/Screen.h"
#include "engine/scene/Object.h"
#include "engine/ui/widgets/ScrollView.h"
#include "game/ui/pages/SwipeController.h"
#include <algorithm>

REGISTER_COMPONENT(DragToRotateObject);

static float DraggedDegrees(float pixels) { return pixels / float(Screen::Width()) * 120; }

void DragToRotateObject::OnEnabled() {
    isDragging = false;
    rotationSpeed = _startRotating ? -1 : 0;
}

void DragToRotateObject::OnUpdate() {
    float seconds = Clock::FrameTime();
    if (isDragging && seconds > 0) {
        // Of the last few frames, as the one in which the finger lifts is cut short.
        float now = DraggedDegrees(std::exchange(dragged, 0.0f)) / (60 * seconds);
        rotationSpeed = Lerp(rotationSpeed, now, 20 * seconds);
    } else if (!isDragging && rotateTransform && rotationSpeed != 0) {
        SetYaw(rotateTransform->transform.LocalEuler().y - 10 * rotationSpeed * seconds);
    }
}

void DragToRotateObject::OnFixedStep() {
    if (!isDragging) rotationSpeed *= 0.95f;
}

void DragToRotateObject::SetYaw(float yaw) {
    Vec3 angles = rotateTransform->transform.LocalEuler();
    rotateTransform->transform.SetLocalEuler({angles.x, yaw, angles.z});
}

bool DragToRotateObject::IsOverCollider(Vec2 finger) const {
    Vec2 share = finger / Vec2(Screen::Size()) + Vec2(0, ScreenOffset);
    auto& texture = _rayCastCamera->target;
    Vec2 picture = texture ? Vec2(texture->Width(), texture->Height()) : Vec2(Screen::Size());
    auto [from, direction] = _rayCastCamera->RayThrough(share * picture);
    return Physics::Cast({from, direction, 20}).has_value();
}

bool DragToRotateObject::OnDragStart(const PointerEvent& event) {
    if (_rayCastCheck && !isDragging && !IsOverCollider(event.pressPosition)) return false;
    if (rotateTransform) rotationStart = rotateTransform->transform.LocalEuler().y;
    isDragging = true;
    dragged = 0;
    // It may lift in this frame already, which can be a long one.
    rotationSpeed = DraggedDegrees(event.movement.x) / std::max(60 * Clock::FrameTime(), 1.0f);
    if (_breakeSwipe) _breakeSwipe->BreakeSwipe();
    return true;
}

void DragToRotateObject::OnDrag(const PointerEvent& event) {
    dragged += event.movement.x;
    if (isDragging && rotateTransform)
        SetYaw(rotationStart + DraggedDegrees(event.pressPosition.x - event.position.x));
}

bool DragToRotateObject::OnWheel(Vec2 notches) {
    return wheelTarget && wheelTarget->object->IsActiveInScene() && wheelTarget->OnWheel(notches);
}
