#pragma once
#include "engine/scene/Component.h"

class Renderer;

// A small toolbox whose lid springs open.
class OpeningToolbox : public Component {
public:
    // In the colour of that kind of toolbox.
    void Open(int toolboxId);

private:
    Ref<Object> lid; // turns about its hinge
    std::vector<Ref<Renderer>> painted;

    SCENE_FIELDS(lid, painted)
};
