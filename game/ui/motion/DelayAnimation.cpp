/*
 * Restarts the animator's current state at start, with a random offset between 0 and 5.
 */
#include "game/ui/motion/DelayAnimation.h"
#include "engine/animation/Animator.h"
#include "engine/core/math/Random.h"
#include "engine/scene/Object.h"

REGISTER_COMPONENT(DelayAnimation);

void DelayAnimation::OnStarted() {
    Animator& animator = *Get<Animator>();
    animator.Play(std::string(animator.State()), Random::Range(0.0f, 5.0f));
}
