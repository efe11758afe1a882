#pragma once
#include "engine/scene/assets/Asset.h"

// What a file says of a render texture: <RenderTextureFile width="256" height="144"/>.
class RenderTextureFile : public Asset {
public:
    int width = 256, height = 256;

private:
    SCENE_FIELDS(width, height)
};
