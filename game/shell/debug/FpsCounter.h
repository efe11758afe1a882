#pragma once
#include "engine/scene/Component.h"

class Text;

// Shows the frames of each second.
class FpsCounter : public Component {
public:
    void OnEnabled() override;
    void OnUpdate() override;

private:
    Ref<Text> label;
    double since = 0;
    int frames = 0;

    SCENE_FIELDS(label)
};
