#pragma once
#include "engine/scene/Component.h"

// Stays where its target is, for a camera to look at.
class CamLookAt : public Component {
public:
    void OnUpdate() override;

private:
    Ref<Object> target;

    SCENE_FIELDS(target)
};
