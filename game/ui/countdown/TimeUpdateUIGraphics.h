#pragma once
#include "engine/scene/Component.h"

class Image;

// A small clock beside a countdown. All of them move in step.
class TimeUpdateUIGraphics : public Component {
public:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void SetDirection();
    void Turn();

    Ref<Image> whiteIcon;

    SCENE_FIELDS(whiteIcon)
};
