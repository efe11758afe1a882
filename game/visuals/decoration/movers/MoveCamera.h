#pragma once
#include "engine/scene/Component.h"

// The arrow keys move its object aside, from one exhibit to the next.
class MoveCamera : public Component {
public:
    void OnUpdate() override;
};
