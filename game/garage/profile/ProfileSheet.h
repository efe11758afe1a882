#pragma once
#include "engine/scene/Component.h"

class CanvasGroup;
class ScrollView;

// Moves the sheet of a car's profile, which scrolls up over the stage, and the heading that lies behind it.
class ProfileSheet : public Component {
public:
    // Afterwards it hops now and then, until the player has found out that it scrolls.
    void PopIn();
    void MoveOutUI();
    void MoveInUI();
    void OnScroll();

    void OnUpdate() override;

private:
    void StopMoving();
    float Scrolled() const;
    Routine HintIE();
    void SetShareOut(float share);
    void SetShown(bool shown);

    Ref<ScrollView> scrollArea; // rests at 0
    Ref<CanvasGroup> _backgroundFadeOnScroll;
    Ref<Object> _backgroundContentRT, _baseContentRT; // what leaves upwards, and what downwards
    bool firstScroll = false;

    SCENE_FIELDS(scrollArea, _backgroundFadeOnScroll, _backgroundContentRT, _baseContentRT)
    SCENE_OPERATIONS(OnScroll)
};
