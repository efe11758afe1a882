#include "game/ui/widgets/MVToggle.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/sound/MVSoundManager.h"

REGISTER_COMPONENT(MVToggle);

static constexpr float KnobPlace = 20, KnobTime = 0.15f;

const Color& MVToggle::WantedColor() const {
    return !isInteractable ? _inactiveColor : isActive ? _enabledColor : _disabledColor;
}

void MVToggle::SetMVToggle(bool set, bool instant) {
    isActive = set;
    _toggleIcon->SetSprite(set ? _enabledIcon : _disableIcon);
    RectTransform& knob = _toggleChild->GetRect();
    Tweens::Cancel(*_toggleChild); // a blend to the inactive colour goes on
    Vec2 place(set ? KnobPlace : -KnobPlace, 0);
    if (instant) {
        knob.SetAnchoredPosition(place);
        if (isInteractable) SetColor(WantedColor());
        return;
    }
    Vec2 start(knob.AnchoredPosition().x, 0);
    Color color = _colorImages.at(0)->GetColor();
    Tweens::Value(_toggleChild.Get(), 0, 1, KnobTime,
                  [=, this, &knob](float share) {
                      knob.SetAnchoredPosition(LerpUnclamped(start, place, share));
                      if (isInteractable) SetColor(Lerp(color, WantedColor(), share));
                  })
        .With(Ease::Spring)
        .Unscaled();
}

void MVToggle::SetInteractable(bool set, bool instant) {
    isInteractable = set;
    Tweens::Cancel(*this);
    if (instant) return SetColor(WantedColor());
    Color color = _colorImages.at(0)->GetColor();
    Tweens::Value(this, 0, 1, KnobTime,
                  [=, this](float share) { SetColor(Lerp(color, WantedColor(), share)); })
        .With(Ease::Spring)
        .Unscaled();
}

void MVToggle::SetColor(const Color& color) {
    for (auto& image : _colorImages) image->SetColor(color);
}

void MVToggle::Bttn_PressToggle() {
    if (isInteractable) {
        MVSoundManager::Play(&MVSoundManager::ss_ButtomClick);
        SetMVToggle(!isActive, false);
        OnToggleChange.Raise(isActive);
    } else if (OnInactiveClick) {
        OnInactiveClick();
    }
}
