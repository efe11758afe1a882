/*
 * Lets one call through per waiting time, then tries the base animation, if that is unlocked, and
 * the current entry of the list. The list moves on only when its entry plays. With an empty list
 * the base animation is unlocked from the start.
 */
#include "game/track/props/reacting/CarTriggerAnimation.h"
#include "engine/animation/Animator.h"
#include "engine/core/math/Random.h"
#include "engine/scene/motion/Tween.h"

REGISTER_COMPONENT(CarTriggerAnimation);

void CarTriggerAnimation::OnStarted() { _triggerBaseAnimation = animationTriggers.empty(); }

void CarTriggerAnimation::TriggerAnimation() {
    if (!std::exchange(_allowAnimation, false)) return;
    Tweens::Call(this, waitForSecondsUntilAllowAnimationAgain, [this] { _allowAnimation = true; });
    if (_triggerBaseAnimation) TryAnimation(baseAnimation);
    if (animationTriggers.empty() || !TryAnimation(animationTriggers[_index])) return;
    // Set after the base animation had its turn above, so it joins in from the next call.
    _triggerBaseAnimation |= animationTriggers[_index].startTriggerBaseAnimation;
    _index = std::min(_index + 1, animationTriggers.size() - 1);
}

bool CarTriggerAnimation::TryAnimation(AnimationData& animation) {
    // A chance of 0.3 with 0.2 added is 0.3 at the first try, then 0.5 and 0.7.
    if (animation.awaitingAnimation) animation.probability += animation.addToProbability;
    bool plays = Random::Value() < animation.probability;
    if (plays)
        animator->Trigger(animation.trigger);
    else
        animation.awaitingAnimation = true;
    return plays;
}
