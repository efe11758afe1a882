/*
 * Passes the stage's orders on to the model's animator.
 */
#include "game/progression/toolbox/stage/ToolboxGraphics.h"
#include "engine/animation/Animator.h"
#include "game/progression/toolbox/stage/ToolboxAnimator.h"

REGISTER_COMPONENT(ToolboxGraphics);

void ToolboxGraphics::OpenToolbox(std::function<void()> onOpen) {
    // Set before the trigger, so the lid finds the new callback.
    toolboxAnimator->onOpen = std::move(onOpen);
    toolboxAnimator->OpenToolbox();
}

void ToolboxGraphics::StartShopAnimation() {
    toolboxAnimator->PlayShopAnimationOnStart();
    // An active model may have been enabled before the flag was set.
    if (object->IsActiveInScene()) toolboxAnimator->PlayShopAnimation();
}

void ToolboxGraphics::DisableShadow() { toolboxAnimator->shadowAnimator->object->SetActive(false); }
