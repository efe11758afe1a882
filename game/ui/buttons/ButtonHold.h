#pragma once
#include "engine/ui/widgets/Button.h"
#include <functional>

// Tells of each step of a touch on a button. It may lie in a list that scrolls, and may have a badge.
class ButtonHold : public Button {
public:
    SceneEvent OnPress, OnRelease, OnEnter, OnExit;
    SceneEvent OnHold;                     // each frame
    std::function<void()> OnInactivePress; // a tap while it is not interactable

    // The touch that ends has scrolled a list or turned a page, and means no press.
    bool IsScrolling() const { return isScrolling; }
    // In a list: a switched-off one answers when the touch ends, as it may scroll.
    void SetCheckForScroll(bool check) { checkForScroll = check; }
    // 0 hides the badge, -1 shows "!".
    void SetNotification(int amount);

    void OnPointerEnter(const PointerEvent&) override { OnEnter.Raise(); }
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnPointerExit(const PointerEvent&) override { OnExit.Raise(); }
    void OnDisabled() override;
    void OnUpdate() override;
    void OnLateUpdate() override;

private:
    bool isPressed = false;
    bool lateUpdatePress = false, lateUpdateRelease = false; // seen in this frame
    bool checkForScroll = false, isScrolling = false;
    Ref<Object> notificationObj; // its first child has the label

    SCENE_FIELDS(OnPress, OnRelease, OnEnter, OnExit, OnHold, checkForScroll, notificationObj)
};
