#include "game/garage/widgets/LevelCircleLevelUp.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"

REGISTER_COMPONENT(LevelCircleLevelUp);

static constexpr float Enlarged = 1.4f, NumbersApart = 135;

void LevelCircleLevelUp::SetToLevel(int level) {
    _currentLvl->SetText(std::to_string(level));
    _nextLvl->SetText(std::to_string(level + 1));
}

void LevelCircleLevelUp::StartLevelUpEffect() {
    for (auto& part : {_currentLvlRT, _nextLvlRT, _moveRT}) Tweens::Cancel(*part);
    _currentLvlRT->transform.SetLocalScale(1);
    _nextLvlRT->transform.SetLocalScale(Enlarged);
    _moveRT->GetRect().SetAnchoredPosition({0, 0});
    Tweens::Scale(*_currentLvlRT, Enlarged, 0.3f).With(Ease::Spring);
    Tweens::MoveAnchoredY(*_moveRT, NumbersApart, 0.7f).Delay(0.5f).With(Ease::Spring);
    Tweens::Scale(*_nextLvlRT, 1, 0.3f).Delay(1.7f).With(Ease::Spring);
}
