#pragma once
#include "game/data/player/PlayerAchievements.h"
#include "game/ui/widgets/FilledCircle.h"

class Text;

// An achievement in its group's colour: a ring that fills up to the current goal, a star for each goal, an
// icon and a name. Stars and texts may be missing.
class AchievementVisualsBase : public FilledCircle {
public:
    // With the player's progress.
    virtual void SetToAchievement(const MetadataCollectionAchievement& achievement);

    Guid achievementGuid, goalGuid;

protected:
    static constexpr const char* _progressGrayColor = "<color=#333333>";

    // Not limited to 1. A goal of 0 is reached by any count.
    static float ShareOfGoal(int counter, int goalValue);
    // Those before the current goal's are lit.
    virtual void SetStars(const MetadataCollectionAchievement& achievement, size_t currentGoal);
    // The counter over the goal, which is grey unless the text is to have one colour.
    void SetProgressionAmount(int counter, int goalValue, bool isOneColor = false);

    Color groupColor;
    bool _isAchievementDone = false;
    float _currentFill = 0;
    int _currentValue = 0, _currentGoalValue = 0; // in the player's unit

    Ref<Image> _achievementIcon;
    Ref<Text> _progressText, nameText;
    std::vector<Ref<Image>> _stars; // the first child of each takes the colour

private:
    SCENE_FIELDS(_achievementIcon, _progressText, nameText, _stars)
};
