#include "game/progression/achievements/AchievementProgressBar.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/progression/achievements/AchievementList.h"
#include "game/progression/achievements/GoalTexts.h"
#include "game/progression/achievements/ShowAchievements.h"

REGISTER_COMPONENT(AchievementProgressBar, FilledCircle);

void AchievementProgressBar::SetToAchievementGroup() {
    auto look = ShowAchievements::instance->GetAchievementGroupIcon(achievementGroup);
    SetFillColor(look.groupColor);
    _achievementIcon->SetColor(look.groupColor);
    _achievementIcon->SetSprite(look.groupIcon);
    _achievementText->SetText(GoalTexts::GroupName(achievementGroup));
    _achievementAmount->SetColor(look.groupColor);
    SetAmount(0, 0, {});
    SetFill(0);
    SetChosen(false);
}

void AchievementProgressBar::SetAmount(int collected, int total, std::optional<float> wait) {
    _achievementAmount->SetText(std::to_string(collected) + "/" + std::to_string(total));
    Tweens::Cancel(*this);
    if (wait) SetFillOverTime(0, total > 0 ? float(collected) / float(total) : 0, {}, *wait + 0.1f, 0.2f);
}

void AchievementProgressBar::SetChosen(bool on) {
    isChosen = on;
    Color ground = on ? blueColor : Color();
    for (auto& circle : _acievementCircleImages) circle->SetColor(ground);
    _backgroundImage->SetColor(ground);
    _achievementText->SetColor(on ? Color() : blackColor);
    _grayImage->SetColor(on ? Color() : grayColor);
    SetMorfAmount(_lastMorf, true);
}

void AchievementProgressBar::Bttn_ActivateAchievementProgress() {
    SetChosen(!isChosen);
    if (achievementList) achievementList->DisableProgressBars(achievementGroup);
    MVSoundManager::Play(&MVSoundManager::ss_ButtomClick);
    if (!isChosen || _lastMorf >= 0.9f) return;
    Tweens::Scale(*object, 1.075f, 0.1f).With(Ease::QuadIn);
    Tweens::Scale(*object, 1, 0.1f).Delay(0.1f).With(Ease::QuadOut);
}

void AchievementProgressBar::SetMorfAmount(float morph, bool forced) {
    if (std::exchange(_lastMorf, morph) == morph && !forced) return;
    auto between = [&](Vec2 ends) { return Lerp(ends.x, ends.y, morph); };
    auto inset = [](Image& image, float all) { image.object->GetRect().SetInsets(all, all, all, all); };
    _achievementIcon->object->GetRect().SetAnchoredPosition({0, between(iconPos)});
    _achievementText->SetAlpha(1 - morph);
    _achievementAmount->SetAlpha(1 - morph);
    object->GetRect().SetSize(Vec2(between(badgeSize)));
    inset(*_grayImage, between(overlayInset));
    inset(*_centerImage, between(circleInset));

    float edge = Lerp(backgroundInset.x, backgroundInset.y, morph + 0.5f);
    RectTransform& background = _backgroundImage->object->GetRect();
    background.SetTopInset(edge);
    background.SetBottomInset(edge);
    background.SetWidth(between(backgroundWidth));
    _backgroundImage->SetSprite(_bevels.at(morph == 1 ? 3 : morph > 0.9f ? 2 : morph > 0.8f ? 1 : 0));
}
