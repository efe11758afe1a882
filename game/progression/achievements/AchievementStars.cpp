#include "game/progression/achievements/AchievementStars.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/MVManagers.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/data/ToolboxContentAmount.h"
#include "game/data/collections/MVAchievementManager.h"
#include "game/data/colors/ButtonColor.h"
#include "game/data/colors/ColorHandler.h"
#include "game/progression/achievements/Achievement3DObj.h"
#include "game/progression/achievements/AchievementDetail.h"
#include "game/progression/achievements/GoalTexts.h"
#include "game/progression/achievements/ShowAchievements.h"
#include "game/progression/toolbox/content/ToolboxContent.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/message/MessagePanel.h"

REGISTER_COMPONENT(AchievementStars);

void AchievementStars::SetToAchievement(const Ptr<MetadataCollectionAchievement>& newAchievement,
                                        float newYOffset) {
    achievement = newAchievement;
    yOffset = newYOffset;
    progress =
        MVManagers::instance->mvAchievementManager->GetPlayerAchievementById(achievement->AchievementId);
    current = 0;
    const PlayerAchievement::Goal* goal = progress ? progress->GetCurrentGoal() : nullptr;
    for (size_t i = 0; goal && i < achievement->Goals.size(); ++i)
        if (achievement->Goals[i].AchievementGoalId == goal->AchievementGoalId) current = i;
    achievementStarBarObj->SetParent(object, false); // so that it is no star's part while they are counted
    for (size_t i = 0; i < achievementStarsObj->Children().size(); ++i)
        ShowStar(i, i < achievement->Goals.size());
    achievementStarBarObj->SetParent(&StarOf(current), false);
    achievementStarBarObj->transform.SetLocalPosition({0, 0, 0});
    SetPanel(current);
}

Object& AchievementStars::StarOf(size_t index) const { return *achievementStarsObj->Children().at(index); }

AchievementStars::Status AchievementStars::StatusOf(size_t index) const {
    return progress ? progress->GetAchievementGoalStatus(&achievement->Goals.at(index)) : Status::NORMAL;
}

void AchievementStars::ShowStar(size_t index, bool isShown) {
    Object& star = StarOf(index);
    star.SetActive(isShown);
    if (!isShown) return;
    Color color = ShowAchievements::instance->GetAchievementGroupIcon(achievement->Group).groupColor;
    const Color& grey = MVManagers::instance->colorHandler->buttonColorGray->baseColor;
    achievementStarBarObj->Child(0).Get<Image>()->SetColor(color);
    bool isDone = index < current || StatusOf(index) == Status::COLLECTED;
    star.Child(0).Get<Image>()->SetColor(isDone ? color : grey);
    star.Get<Image>()->SetColor(!isDone && index == current ? color : Color());
    star.Get<Button>()->OnClick.Replace([this, index] { PressStar(index); });
}

// A reward that can be claimed has the buttons; the others leave their room to the panel.
void AchievementStars::SetPanel(size_t index) {
    Status status = StatusOf(index);
    bool isClaimable = index == current && status == Status::READYTOCLAIM;
    float y = status == Status::COLLECTED ? -2.5f : isClaimable ? 0 : 80;
    panel->Body().GetRect().SetAnchoredPosition({0, y + yOffset});
    panel->GetToolboxContent().SetButtonBackgroundObj(isClaimable);
    panel->ShowAnswers(isClaimable);
    panel->ShowRays(isClaimable);
}

void AchievementStars::PressStar(size_t index) {
    auto& goal = achievement->Goals.at(index);
    std::optional<DateTime> collectedAt;
    if (StatusOf(index) == Status::COLLECTED)
        collectedAt = progress->GetCollectedDateTime(goal.AchievementGoalId);
    auto content = GoalTexts::CreateToolboxContentFromAchievement(*achievement, goal, collectedAt);
    panel->GetToolboxContent().SetToLootContent(*content, content->toolboxName);
    SetPanel(index);
    MVSoundManager::Play(&MVSoundManager::ss_Pop);
    TooltipsHandler::HideTooltips();
    if (auto* medal = ShowAchievements::instance->detail->GetCurrentAchievement3DObj())
        medal->SetToSpeceficGoal(*achievement, goal);
    achievementStarBarObj->SetParent(&StarOf(index));
    Tweens::MoveLocal(*achievementStarBarObj, {0, 0, 0}, 0.15f).With(Ease::Spring);
}
