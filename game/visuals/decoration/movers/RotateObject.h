#pragma once
#include "engine/scene/Component.h"

// Turns its object slowly, as on a turntable.
class RotateObject : public Component {
public:
    void OnUpdate() override;
};
