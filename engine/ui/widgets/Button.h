#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/SceneEvent.h"
#include "engine/ui/input/Pointer.h"

// Tells when it is tapped.
class Button : public Component, public PressTarget {
public:
    SceneEvent OnClick;

    bool IsInteractable() const { return interactable; }
    void SetInteractable(bool newInteractable) { interactable = newInteractable; }

    void OnPointerClick(const PointerEvent& event) override;

private:
    bool interactable = true;

    SCENE_FIELDS(OnClick, interactable)
};
