/*
 * Turns requests from the stage into animator triggers, and the moments reached in the clips into
 * particles and the onOpen callback.
 */
#include "game/progression/toolbox/stage/ToolboxAnimator.h"
#include "engine/animation/Animator.h"
#include "engine/scene/motion/Tween.h"

REGISTER_COMPONENT(ToolboxAnimator);

void ToolboxAnimator::OnEnabled() {
    // Runs at each enabling, so a model in the shop plays again whenever it comes back into view.
    if (_playShopOnStart) PlayShopAnimation();
}

void ToolboxAnimator::PlayShopAnimation() { toolboxAnimator->Trigger("shop"); }

void ToolboxAnimator::OpenToolbox() {
    // The first call triggers "open", each later one "again", as isOpen is never set back.
    toolboxAnimator->Trigger(std::exchange(isOpen, true) ? "again" : "open");
    shadowAnimator->Trigger("open");
}

void ToolboxAnimator::Animation_FallDown() { falldownParticlesObj->SetActive(true); }

void ToolboxAnimator::Animation_Open() {
    openParticlesObj->SetActive(false); // so that they burst anew
    openParticlesObj->SetActive(true);
    if (auto action = onOpen) action(); // it may replace itself
}

void ToolboxAnimator::PopToolbox() {
    Tweens::Cancel(*object);
    // Squashes the box to 15% wider and 10% lower than its resting scale of 0.01, then lets it
    // return.
    Tweens::Scale(*object, Vec3(0.0115f, 0.009f, 0.0115f), 0.1f).With(Ease::QuadOut).OnComplete([this] {
        Tweens::Scale(*object, 0.01f, 0.1f).With(Ease::QuadIn);
    });
}
