#include "game/ui/buttons/ButtonHold.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"

REGISTER_COMPONENT(ButtonHold, Button);

void ButtonHold::OnPointerDown(const PointerEvent& event) {
    isScrolling = false;
    if (!IsInteractable()) {
        if (!checkForScroll && OnInactivePress) OnInactivePress();
        return;
    }
    if (event.id == 0) lateUpdatePress = true;
    OnPress.Raise();
}

void ButtonHold::OnPointerUp(const PointerEvent& event) {
    isScrolling = event.isDragging;
    // One that was switched off under the finger is released all the same.
    if (!IsInteractable() && !isPressed && !lateUpdatePress) {
        if (checkForScroll && !isScrolling && OnInactivePress) OnInactivePress();
        return;
    }
    if (event.id == 0) lateUpdateRelease = true;
    OnRelease.Raise();
}

void ButtonHold::OnDisabled() { isPressed = lateUpdatePress = lateUpdateRelease = false; }

void ButtonHold::OnUpdate() {
    if (isPressed) OnHold.Raise();
}

void ButtonHold::OnLateUpdate() {
    if (lateUpdatePress) isPressed = true;
    if (lateUpdateRelease) isPressed = false;
    lateUpdatePress = lateUpdateRelease = false;
}

void ButtonHold::SetNotification(int amount) {
    if (!notificationObj) return;
    Object& badge = *notificationObj;
    Tweens::Cancel(badge);
    if (amount != 0) {
        if (!badge.IsActive()) badge.transform.SetLocalScale(0);
        badge.SetActive(true);
        badge.Child(0).Get<Text>()->SetText(amount == -1 ? "!" : std::to_string(amount));
        Tweens::Scale(badge, 1, 0.1f);
    } else if (badge.IsActive()) {
        Tweens::Scale(badge, 0, 0.1f).OnComplete([&badge] { badge.SetActive(false); });
    }
}
