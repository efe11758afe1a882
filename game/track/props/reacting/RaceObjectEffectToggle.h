#pragma once
#include "engine/scene/Component.h"

// Shows or hides its object, or shows some children of another one for a moment.
class RaceObjectEffectToggle : public Component {
public:
    void Show();
    void Hide();
    void ProbabilityToggle();
    void ShowRandomChild();

private:
    Ref<Object> parentOfRandomChildren;
    int amountOfRandomChildrenToToggle = 1;
    float turnOffAfterTime = 0.4f; // 0: they stay
    float probability = 0.5f;

    std::vector<Ref<Object>> randomChildren; // grows with each call: those that were not shown get likelier

    SCENE_FIELDS(parentOfRandomChildren, amountOfRandomChildrenToToggle, turnOffAfterTime, probability)
    SCENE_OPERATIONS(Show, Hide, ProbabilityToggle, ShowRandomChild)
};
