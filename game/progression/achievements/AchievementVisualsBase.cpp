#include "game/progression/achievements/AchievementVisualsBase.h"
#include "engine/scene/Object.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/collections/MVAchievementManager.h"
#include "game/data/colors/ButtonColor.h"
#include "game/data/colors/ColorHandler.h"
#include "game/progression/achievements/GoalTexts.h"
#include "game/progression/achievements/ShowAchievements.h"

REGISTER_COMPONENT(AchievementVisualsBase, FilledCircle);

float AchievementVisualsBase::ShareOfGoal(int counter, int goalValue) {
    if (counter < 1) return 0;
    return goalValue > 0 ? float(counter) / float(goalValue) : 1;
}

void AchievementVisualsBase::SetToAchievement(const MetadataCollectionAchievement& achievement) {
    achievementGuid = achievement.AchievementId;
    auto progress = MVManagers::instance->mvAchievementManager->GetPlayerAchievementById(achievementGuid);
    auto& goals = achievement.Goals;
    size_t current = 0;
    while (progress && current + 1 < goals.size() &&
           progress->HasCollectedGoal(goals[current].AchievementGoalId))
        ++current;
    auto& goal = goals.at(current);
    goalGuid = goal.AchievementGoalId;
    _isAchievementDone = progress && progress->HasCollectedAllGoals();
    _currentGoalValue = GoalTexts::ShownGoal(achievement, goal.Value);
    _currentValue = GoalTexts::ShownCounter(achievement, goal.Value, progress ? progress->GetCounter() : 0);
    _currentFill = Clamp01(ShareOfGoal(_currentValue, _currentGoalValue));

    groupColor = ShowAchievements::instance->GetAchievementGroupIcon(achievement.Group).groupColor;
    SetStars(achievement, _isAchievementDone ? goals.size() : current);
    SetFillColor(groupColor);
    SetFill(_currentFill);
    _achievementIcon->SetSprite(ShowAchievements::instance->GetAchievementIcon(achievement));
    _achievementIcon->SetColor(groupColor);
    if (_progressText) _progressText->SetColor(groupColor);
    if (!nameText) return;
    nameText->SetText(
        LocalizationManager::instance->GetLocalizedAchievementGoal(achievementGuid, goalGuid).Name);
    nameText->SetColor(groupColor);
}

void AchievementVisualsBase::SetStars(const MetadataCollectionAchievement& achievement, size_t currentGoal) {
    const Color& grey = MVManagers::instance->colorHandler->buttonColorGray->baseColor;
    for (size_t i = 0; i < _stars.size(); ++i) {
        Object& star = *_stars[i]->object;
        star.SetActive(i < achievement.Goals.size());
        star.Child(0).Get<Image>()->SetColor(i < currentGoal ? groupColor : grey);
    }
}

void AchievementVisualsBase::SetProgressionAmount(int counter, int goalValue, bool isOneColor) {
    _progressText->SetText(std::to_string(counter) + "\n<sub>" + (isOneColor ? "" : _progressGrayColor) +
                           "/" + std::to_string(goalValue));
}
