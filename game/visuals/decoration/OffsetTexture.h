#pragma once
#include "engine/scene/Component.h"

// Scrolls the picture on its object.
class OffsetTexture : public Component {
public:
    void OnUpdate() override;

private:
    float scrollSpeedX = 0, scrollSpeedY = 0; // pictures a second

    SCENE_FIELDS(scrollSpeedX, scrollSpeedY)
};
