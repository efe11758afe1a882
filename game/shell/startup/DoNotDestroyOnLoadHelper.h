#pragma once
#include "engine/scene/Component.h"

// Lets its object survive all scenes.
class DoNotDestroyOnLoadHelper : public Component {
public:
    void OnStarted() override;
};
