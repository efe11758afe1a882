#include "game/progression/achievements/AchievementVisuals.h"
#include "engine/core/text/Culture.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/collections/MVAchievementManager.h"
#include "game/data/colors/ButtonColor.h"
#include "game/data/colors/ColorHandler.h"
#include "game/progression/achievements/AchievementDetail.h"
#include "game/progression/achievements/GoalTexts.h"
#include "game/progression/achievements/ShowAchievements.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/buttons/MVButton.h"

REGISTER_COMPONENT(AchievementVisuals, AchievementVisualsBase);

void AchievementVisuals::SetToAchievement(const MetadataCollectionAchievement& achievement) {
    bool isLocked =
        MVManagers::instance->mvAchievementManager->IsAchievementLocked(achievement.AchievementId);
    _achievementBttn->DisableHighlight();
    _starsParent->SetActive(!isLocked);
    if (isLocked) return ShowLocked(achievement.Group);
    _centerImage->SetColor(Color());
    _achievementBttn->SetColor(*MVManagers::instance->colorHandler->buttonColorWhite);
    _achievementBttn->SetIsPressed(false);
    AchievementVisualsBase::SetToAchievement(achievement);
    if (_currentFill == 1) ShowReached();
}

// On a shallow arc.
void AchievementVisuals::SetStars(const MetadataCollectionAchievement& achievement, size_t currentGoal) {
    AchievementVisualsBase::SetStars(achievement, currentGoal);
    float width = _stars.at(0)->object->GetRect().Size().x;
    float count = float(std::min(achievement.Goals.size(), _stars.size()));
    _starsParent->GetRect().SetSize({count * width, width});
    for (size_t i = 0; i < _stars.size(); ++i) {
        float x = width * (float(i) - (count - 1) / 2);
        _stars[i]->object->GetRect().SetAnchoredPosition({x, -0.0075f * x * x});
    }
}

void AchievementVisuals::ShowReached() {
    _achievementIcon->SetColor(Color());
    SetFillColor(Color());
    if (_isAchievementDone) {
        _centerImage->SetColor(groupColor);
        return _achievementBttn->SetColor(groupColor);
    }
    _centerImage->SetColor(MVManagers::instance->colorHandler->buttonColorHighlight->baseColor);
    _achievementBttn->SetHighlightColor();
    _achievementBttn->SetToCircleButtonHighlight();
}

void AchievementVisuals::ShowLocked(AchievementGroup group) {
    const ShowAchievements& looks = *ShowAchievements::instance;
    _centerImage->SetColor(looks.achievementLockedColor);
    SetFillColor(looks.achievementBackgroundColor);
    SetFill(1);
    _achievementIcon->SetColor(looks.achievementBackgroundColor);
    _achievementIcon->SetSprite(looks.achievementLockedSprite);
    nameText->SetText("");
    _achievementBttn->SetColor(looks.achievementLockedColor);
    _achievementBttn->SetToPressedWithFunction([=, this] { ShowLockedTooltip(group); });
}

void AchievementVisuals::ShowLockedTooltip(AchievementGroup group) {
    std::string name =
        ColorHandler::ColoredTooltip(ShowAchievements::instance->GetAchievementGroupIcon(group).groupColor,
                                     Culture::Current().ToUpper(GoalTexts::GroupName(group)));
    TooltipsHandler::ShowTooltip(FillText(Localized("achievements", "achievement_locked"), name),
                                 *_achievementBttn->object)
        .SetAnchor(ToolTipAnchor::BUTTOM) // where the others have their names
        .StartBriefly();
}

void AchievementVisuals::Pop(float delay) {
    Tweens::Cancel(*object);
    GetTransform().SetLocalScale(0);
    Tweens::Scale(*object, 1, 0.2f).Delay(delay).With(Ease::Spring).Unscaled();
}

void AchievementVisuals::Bttn_OnPress() {
    if (!MVManagers::Backend().IsConnectedOrTell()) return;
    if (ShowAchievements::instance->IsShowingAchievements())
        ShowAchievements::instance->detail->ShowSpeceficAchievement(achievementGuid, goalGuid);
}
