#pragma once
#include "engine/core/math/Color.h"
#include "engine/scene/assets/Asset.h"

// A colour scheme of buttons.
class ButtonColor : public Asset {
public:
    Color baseColor; // the top
    Color buttomColor{0.5f, 0.5f, 0.5f}, shadowColor{0.5f, 0.5f, 0.5f};
    Color buttonTextColor{0, 0, 0};

private:
    SCENE_FIELDS(baseColor, buttomColor, shadowColor, buttonTextColor)
};
