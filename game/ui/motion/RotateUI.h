#pragma once
#include "engine/scene/Component.h"

// Turns all the time.
class RotateUI : public Component {
public:
    void OnUpdate() override;

private:
    float rotateSpeed = 10; // degrees a second

    SCENE_FIELDS(rotateSpeed)
};
