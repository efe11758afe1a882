#pragma once
#include "engine/scene/Component.h"
#include <functional>

class Animator;

// Moves the model of a toolbox or a tool cabinet, and tells when its lid is open.
class ToolboxAnimator : public Component {
public:
    std::function<void()> onOpen;
    Ref<Animator> shadowAnimator;

    // One that is open already only jumps.
    void OpenToolbox();
    void PlayShopAnimation();
    void PlayShopAnimationOnStart() { _playShopOnStart = true; }

    // For its clips.
    void Animation_FallDown();
    void Animation_Open();
    void PopToolbox();

    void OnEnabled() override;

private:
    Ref<Animator> toolboxAnimator;
    Ref<Object> falldownParticlesObj, openParticlesObj;
    bool _playShopOnStart = false, isOpen = false;

    SCENE_FIELDS(toolboxAnimator, shadowAnimator, falldownParticlesObj, openParticlesObj)
    SCENE_OPERATIONS(Animation_FallDown, Animation_Open, PopToolbox)
};
