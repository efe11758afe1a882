#pragma once
#include "engine/core/Fields.h"
#include "engine/scene/Component.h"

class Animator;

// Plays an animation by chance when the car comes. What has failed to play grows likelier.
class CarTriggerAnimation : public Component {
public:
    struct AnimationData {
        std::string trigger;
        float probability = 1, addToProbability = 0.2f;
        bool startTriggerBaseAnimation = false; // from when this one has played
        bool awaitingAnimation = false;         // it has failed once

        FIELDS(trigger, probability, addToProbability, startTriggerBaseAnimation)
    };

    void TriggerAnimation();

    void OnStarted() override;

private:
    bool TryAnimation(AnimationData& animation);

    Ref<Animator> animator;
    AnimationData baseAnimation;
    std::vector<AnimationData> animationTriggers; // in turn; the last one stays
    float waitForSecondsUntilAllowAnimationAgain = 1.5f;

    size_t _index = 0;
    bool _triggerBaseAnimation = false, _allowAnimation = true;

    SCENE_FIELDS(animator, baseAnimation, animationTriggers, waitForSecondsUntilAllowAnimationAgain)
    SCENE_OPERATIONS(TriggerAnimation)
};
