#pragma once
#include "engine/scene/Component.h"

// Lets copies of one animation run out of step.
class DelayAnimation : public Component {
public:
    void OnStarted() override;
};
