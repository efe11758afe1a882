#include "game/progression/achievements/AchievementPopIn.h"
#include "engine/core/math/Random.h"
#include "engine/core/threads/MainQueue.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/MVManagers.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/collections/MVAchievementManager.h"
#include "game/progression/achievements/GoalTexts.h"
#include "game/progression/achievements/ShowAchievements.h"
#include "game/ui/buttons/MVButton.h"
#include <numbers>

REGISTER_COMPONENT(AchievementPopIn, AchievementVisualsBase);

static constexpr float HiddenY = 140, ShownY = -224;

static void Swell(Object& thing, float scale) {
    Tweens::Scale(thing, scale, 0.1f).With(Ease::QuadIn);
    Tweens::Scale(thing, 1, 0.2f).Delay(0.1f).With(Ease::QuadOut);
}

void AchievementPopIn::SetToAchievementChange(const AchievementChanges& change) {
    MVAchievementManager& manager = *MVManagers::instance->mvAchievementManager;
    auto* achievement = manager.GetAchievementById(change.achievement_id);
    if (!achievement || manager.IsAchievementLocked(change.achievement_id)) return;
    auto progress = manager.GetPlayerAchievementById(change.achievement_id);
    auto* goal = progress ? progress->GetMatchingGoalForPopin(change.counter, change.new_counter) : nullptr;
    int value = (goal ? *goal : achievement->Goals.at(0)).Value;
    int before = change.GetCounter(), now = change.GetNewCounter();
    float from = ShareOfGoal(before, value), to = ShareOfGoal(now, value);
    if (before == now || from >= 1) return;
    if (to < MVManagers::Settings()->achievements.achievement_popin_show_percentage) return;

    bool isReached = to >= 1;
    int shownGoal = GoalTexts::ShownGoal(*achievement, value);
    int shownNow = GoalTexts::ShownCounter(*achievement, value, now);
    isShowing = true;
    SetToAchievement(*achievement);
    _popInButton->object->SetActive(false);
    _buttonImage->SetSprite(_achievementIcon->GetSprite());
    _achievementIcon->SetEnabled(true);
    _preFillImage->SetColor(groupColor.WithAlpha(0.35f));
    SetProgressionAmount(GoalTexts::ShownCounter(*achievement, value, before), shownGoal);
    SetFill(from);
    SetPreFill(Clamp01(to));

    MVSoundManager::Play(&MVSoundManager::ss_CountUpXP);
    auto onFilled = [=, this] {
        if (isReached) return ShowButton();
        SetProgressionAmount(shownNow, shownGoal);
        Swell(*_progressText->object, 1.25f);
    };
    SetFillOverTime(from, Clamp01(to), onFilled, isReached ? 0.5f : 1, 0.5f);
    auto appear = [=, this] {
        PopIn();
        MainQueue::After(isReached ? 4250 : 3750, timer.Only(this, [this] { PopOut(); }));
    };
    MainQueue::After(250, timer.Only(this, appear));
}

void AchievementPopIn::ShowButton() {
    _achievementIcon->SetEnabled(false);
    _popInButton->object->SetActive(true);
    _popInButton->GetTransform().SetLocalScale(0.8f);
    Swell(*_popInButton->object, 1.1f);
    _popInButton->SetHighlight(false);
    _popInButton->SetToCircleButtonHighlight();
    MVSoundManager::Play(&MVSoundManager::ss_Reward);
}

void AchievementPopIn::PopIn() {
    badge->SetActive(true);
    Tweens::MoveAnchoredY(*badge, ShownY, 0.25f).With(Ease::Spring);
    _swingAmount = 1.25f + Random::Range(0.0f, 0.25f);
    _swingStartTime = Clock::Time() + Random::Range(-0.25f, 0.25f);
    MVSoundManager::Play(&MVSoundManager::ss_Swipe);
}

void AchievementPopIn::OnUpdate() {
    if (_swingAmount <= 0) return;
    _swingAmount -= Clock::FrameTime();
    float angle = float(std::sin((Clock::Time() - _swingStartTime) * 10)) * 30 * _swingAmount;
    Transform& place = swinging->transform;
    place.SetLocalEuler({0, 0, LerpAngle(place.LocalEuler().z, angle, Clock::FrameTime() * 4)});
}

void AchievementPopIn::PopOut() {
    timer.Drop();
    ShowAchievements::instance->onSeen.Raise();
    _swingStartTime = Clock::Time() + std::numbers::pi / 2;
    _swingAmount = 4 + Random::Range(-0.25f, 0.25f);
    MVSoundManager::Play(&MVSoundManager::ss_Swipe);
    Tweens::Cancel(*badge);
    Tweens::MoveAnchoredY(*badge, ShownY - 20, 0.05f).With(Ease::QuadOut);
    Tweens::MoveAnchoredY(*badge, HiddenY, 0.2f).Delay(0.05f).With(Ease::QuadIn).OnComplete([this] {
        ForceBreakPopin();
    });
}

void AchievementPopIn::ForceBreakPopin() {
    isShowing = false;
    timer.Drop();
    Tweens::Cancel(*this);
    Tweens::Cancel(*badge);
    _swingAmount = 0;
    swinging->transform.SetLocalRotation(NoRotation);
    badge->GetRect().SetAnchoredY(HiddenY);
    badge->SetActive(false);
}

void AchievementPopIn::Bttn_OnPress() {
    if (!isShowing) return;
    PopOut();
    ShowAchievements::instance->ShowPlayerAchievements(true, achievementGuid);
}
