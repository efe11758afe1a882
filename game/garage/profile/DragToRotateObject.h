#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "engine/ui/input/Pointer.h"

class Camera;
class ScrollView;
class SwipeController;

// Turns a thing under the finger, and lets it spin on afterwards.
class DragToRotateObject : public Component, public DragTarget, public PressTarget {
public:
    Event<> onPress;
    float ScreenOffset = 0; // of the picture that shows it, as a share of the screen's height

    // Each unit turns it by -10 degrees a second.
    void SetRotationSpeed(float val) { rotationSpeed = val; }

    void OnEnabled() override;
    void OnUpdate() override;
    void OnFixedStep() override;

    bool OnDragStart(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnDragEnd(const PointerEvent&) override { isDragging = false; }
    bool OnWheel(Vec2 notches) override;
    void OnPointerClick(const PointerEvent&) override { onPress.Raise(); }

private:
    bool IsOverCollider(Vec2 finger) const;
    void SetYaw(float yaw);

    Ref<Object> rotateTransform;
    bool _startRotating = false;
    bool _rayCastCheck = false; // only a finger on a collider turns it
    Ref<Camera> _rayCastCamera;
    Ref<SwipeController> _breakeSwipe; // optional
    Ref<ScrollView> wheelTarget;       // optional

    bool isDragging = false;
    float rotationStart = 0, rotationSpeed = 0;
    float dragged = 0; // pixels in this frame

    SCENE_FIELDS(rotateTransform, _startRotating, _rayCastCheck, _rayCastCamera, _breakeSwipe, wheelTarget)
};
