#pragma once
#include "game/progression/achievements/AchievementVisualsBase.h"

class MVButton;

// An achievement in the list: a button that leads to its medal. It is used again for others.
class AchievementVisuals : public AchievementVisualsBase {
public:
    void SetToAchievement(const MetadataCollectionAchievement& achievement) override;
    // Grows from nothing, after the delay.
    void Pop(float delay);
    void Bttn_OnPress();

private:
    void SetStars(const MetadataCollectionAchievement& achievement, size_t currentGoal) override;
    void ShowReached();
    void ShowLocked(AchievementGroup group);
    void ShowLockedTooltip(AchievementGroup group);

    Ref<MVButton> _achievementBttn;
    Ref<Object> _starsParent;

    SCENE_FIELDS(_achievementBttn, _starsParent)
    SCENE_OPERATIONS(Bttn_OnPress)
};
