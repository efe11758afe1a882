#pragma once
#include "engine/core/math/Color.h"
#include "engine/scene/Component.h"

// Gives each child one of its colours, with all that is in it.
class AssignRandomColorToChildren : public Component {
public:
    void OnCreated() override;

private:
    std::vector<Color> colors;

    SCENE_FIELDS(colors)
};
