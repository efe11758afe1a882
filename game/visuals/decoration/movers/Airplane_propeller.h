#pragma once
#include "engine/scene/Component.h"

// Spins its object about its forward axis.
class Airplane_propeller : public Component {
public:
    void OnUpdate() override;

private:
    float rotationSpeed = 5; // degrees a second

    SCENE_FIELDS(rotationSpeed)
};
