#pragma once
#include "engine/scene/Component.h"

class Camera;

// Turns its object the way in which the main camera lies from the middle of the world.
class RotateTowardsCamera : public Component {
public:
    void OnStarted() override;
    void OnUpdate() override;

private:
    Ref<Camera> target;
};
