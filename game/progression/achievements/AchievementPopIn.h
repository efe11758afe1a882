#pragma once
#include "engine/core/WhileAlive.h"
#include "game/progression/achievements/AchievementVisualsBase.h"

class MVButton;

// A badge that comes in under the counters when an achievement has moved on, and leads to it.
class AchievementPopIn : public AchievementVisualsBase {
public:
    // Changes that are not worth telling are passed over.
    void SetToAchievementChange(const AchievementChanges& change);
    // From the change until it has slid out.
    bool IsShowing() const { return isShowing; }
    void ForceBreakPopin();
    void Bttn_OnPress();

    void OnUpdate() override;

private:
    void PopIn();
    void PopOut();
    void ShowButton();

    bool isShowing = false;
    float _swingAmount = 0;
    double _swingStartTime = 0;
    Latest timer;

    Ref<Object> badge, swinging;
    Ref<Image> _buttonImage;
    Ref<MVButton> _popInButton; // when a goal is reached

    SCENE_FIELDS(badge, swinging, _buttonImage, _popInButton)
    SCENE_OPERATIONS(Bttn_OnPress)
};
