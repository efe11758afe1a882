#pragma once
#include "engine/scene/Component.h"

class Camera;

// Keeps a screen object over a place in the world.
class WorldLabel : public Component {
public:
    void OnLateUpdate() override;

private:
    Ref<Camera> camera;
    Ref<Object> target;

    SCENE_FIELDS(camera, target)
};
