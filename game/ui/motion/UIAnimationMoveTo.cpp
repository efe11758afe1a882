#include "game/ui/motion/UIAnimationMoveTo.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"

REGISTER_COMPONENT(UIAnimationMoveTo);

Routine UIAnimationMoveTo::Move() {
    co_await Seconds(delay);
    Vec2 place = target->GetRect().AnchoredPosition() + Vec2(offsetX, 0);
    Tweens::MoveAnchored(*moveThis, place, 1).With(Ease::CubicIn);
}
