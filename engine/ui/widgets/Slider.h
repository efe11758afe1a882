#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/SceneEvent.h"
#include "engine/ui/input/Pointer.h"

// A value from 0 to 1, set by a touch anywhere along the object.
class Slider : public Component, public PressTarget, public DragTarget {
public:
    // Carries the value.
    SceneEvent OnChange;

    float Value() const { return value; }
    // By code: nobody is told.
    void SetValue(float newValue);

    void OnEnabled() override { Show(); }
    void OnFieldAnimated() override { Show(); }
    void OnPointerDown(const PointerEvent& event) override { Follow(event); }
    // A list around it scrolls when the finger goes up or down.
    bool OnDragStart(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override { Follow(event); }

private:
    void Follow(const PointerEvent& event);
    void Show();

    float value = 0;
    bool interactable = true;
    // Both stand below the object itself, whose whole width they use.
    Ref<Object> fill, handle;

    SCENE_FIELDS(OnChange, value, interactable, fill, handle)
};
