#pragma once
#include "engine/core/math/Color.h"
#include "engine/render/pictures/Texture.h"

// One of the colours that cars are painted in.
class CarColor : public Asset {
public:
    std::string colorName; // also for the backend
    Color color;
    AssetPtr<Texture> carColorTexture; // of a painted body
    float h = 0, s = 0, v = 0;         // 0 to 1 each; ColorHandler fills them

private:
    SCENE_FIELDS(colorName, color, carColorTexture)
};
