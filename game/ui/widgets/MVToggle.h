#pragma once
#include "engine/core/math/Color.h"
#include "engine/render/pictures/Sprite.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneEvent.h"

class Image;

// A switch.
class MVToggle : public Component {
public:
    SceneEvent OnToggleChange; // carries the new state
    std::function<void()> OnInactiveClick;

    bool IsActive() const { return isActive; }
    bool IsInteractable() const { return isInteractable; }
    void SetMVToggle(bool set, bool instant);
    // One that can't be pressed has a colour of its own.
    void SetInteractable(bool set, bool instant);
    void SetColor(const Color& color);
    void Bttn_PressToggle();

private:
    const Color& WantedColor() const;

    bool isActive = true, isInteractable = true;
    Ref<Object> _toggleChild; // the knob
    Ref<Image> _toggleIcon;
    std::vector<Ref<Image>> _colorImages;
    Color _enabledColor, _disabledColor, _inactiveColor;
    AssetPtr<Sprite> _enabledIcon, _disableIcon;

    SCENE_FIELDS(OnToggleChange, _toggleChild, _toggleIcon, _colorImages, _enabledColor, _disabledColor,
                 _inactiveColor, _enabledIcon, _disableIcon)
    SCENE_OPERATIONS(Bttn_PressToggle)
};
