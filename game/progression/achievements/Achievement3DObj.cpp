/*
 * Gives a medal its fill, colours and progress text, for an achievement as a whole or for one of
 * its goals. Both ways start a fill animation where one is needed and end in
 * SetAchievementToStatus, which picks the colours by the player's status. SetToSpeceficGoal works
 * with the value, guid and group colour that the medal already holds, so SetToAchievement has to
 * come first.
 */
#include "game/progression/achievements/Achievement3DObj.h"
#include "engine/render/Material.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/MVManagers.h"
#include "game/data/collections/MVAchievementManager.h"
#include "game/data/colors/ButtonColor.h"
#include "game/data/colors/ColorExtension.h"
#include "game/data/colors/ColorHandler.h"
#include "game/progression/achievements/GoalTexts.h"
#include <algorithm>

REGISTER_COMPONENT(Achievement3DObj, AchievementVisualsBase);

using MedalStatus = PlayerAchievement::PlayerAchievementStatus;

void Achievement3DObj::SetToAchievement(const MetadataCollectionAchievement& achievement) {
    AchievementVisualsBase::SetToAchievement(achievement);
    // A full medal skips the animation. Others start empty, and the last argument never drops
    // below 0.3: a fill of 0.1 passes 0.3, one of 0.8 passes 0.8.
    if (_currentFill < 1) {
        SetFill(0);
        SetFillOverTime(0, _currentFill, {}, 0.4f, std::max(_currentFill, 0.3f));
    }
    auto progress = MVManagers::instance->mvAchievementManager->GetPlayerAchievementById(achievementGuid);
    // A player without a record for this achievement gets the normal look.
    SetAchievementToStatus(progress ? progress->GetAchievementStatus() : MedalStatus::NORMAL);
}

void Achievement3DObj::SetToSpeceficGoal(const MetadataCollectionAchievement& achievement,
                                         const MetadataCollectionAchievementGoal& goal) {
    _currentGoalValue = GoalTexts::ShownGoal(achievement, goal.Value);
    // The exchange stores the new fill and hands back the old one, so the animation starts where
    // the medal stood. Going from 0.9 to 0.3 passes 0.6 as the last argument below, while a change
    // of 0.1 is raised to 0.5.
    float from = std::exchange(_currentFill, Clamp01(ShareOfGoal(_currentValue, _currentGoalValue)));
    Tweens::Cancel(*this);
    SetFillOverTime(from, _currentFill, {}, 0, std::max(std::abs(from - _currentFill), 0.5f));
    Tweens::Scale(*_popObj, 1.05f, 0.05f).With(Ease::QuadIn);
    // Its delay equals the length of the growth above, so the medal shrinks back only after it has
    // grown.
    Tweens::Scale(*_popObj, 1, 0.1f).Delay(0.05f).With(Ease::QuadOut);
    auto progress = MVManagers::instance->mvAchievementManager->GetPlayerAchievementById(achievementGuid);
    SetAchievementToStatus(progress ? progress->GetAchievementGoalStatus(&goal) : MedalStatus::NORMAL);
}

void Achievement3DObj::SetAchievementToStatus(MedalStatus status) {
    const ColorHandler& colors = *MVManagers::instance->colorHandler;
    bool isReached = status == MedalStatus::READYTOCLAIM || status == MedalStatus::COLLECTED;
    const ButtonColor& preset = isReached ? *colors.buttonColorHighlight : *colors.buttonColorWhite;
    Color face = preset.baseColor, edge = preset.buttomColor;
    // A collected medal is reached too, but takes its group's colour in place of the highlight.
    // Its edge is the same colour with the value lowered by 0.2, say from 0.9 to 0.7.
    if (status == MedalStatus::COLLECTED) {
        face = groupColor;
        edge = ColorExtension::SetV(groupColor, ColorExtension::GetV(groupColor) - 0.2f);
    }
    _renderer->OwnMaterials().at(0)->SetColor(edge);
    _renderer->OwnMaterials().at(1)->SetColor(face);
    _centerImage->SetColor(face);

    // A collected face has the group colour itself, so print in that colour would vanish on it;
    // reached medals use the default Color.
    Color print = isReached ? Color() : groupColor;
    SetFillColor(print);
    _achievementIcon->SetColor(print);
    _progressText->SetColor(print);
    SetProgressionAmount(_currentValue, _currentGoalValue, isReached);
}
