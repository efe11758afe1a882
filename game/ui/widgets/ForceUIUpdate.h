#pragma once
#include "engine/scene/Component.h"

// Lays its object out as soon as it is switched on, for code that measures it in the same frame.
class ForceUIUpdate : public Component {
public:
    void OnEnabled() override;
};
