#pragma once
#include "engine/scene/SceneClass.h"
#include "engine/scene/assets/Asset.h"

// A colour with a name and a meaning, from assets/palette.xml. Scene files write the name wherever a colour
// stands, except in gradients; code asks here.
class Swatch : public Asset {
public:
    // Raises an error when there is none of that name.
    static const Color& Get(const std::string& name);

private:
    Color color;

    SCENE_FIELDS(color)
};
