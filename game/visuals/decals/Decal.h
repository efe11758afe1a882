#pragma once
#include "engine/render/pictures/Texture.h"

// A sticker's picture, and where on cars it goes.
class Decal : public Asset {
public:
    enum class DecalPlacement { TOP, LEFT, RIGHT, LEFTANDRIGHT };

    std::string decalName = "Untitled";
    AssetPtr<Texture> decalTex;
    bool fullColor = true; // else it takes the sticker's colour
    float aspectRatio = 1;
    DecalPlacement decalPlacement = DecalPlacement::TOP;

private:
    SCENE_FIELDS(decalName, decalTex, fullColor, aspectRatio, decalPlacement)
};
ENUM_NAMES(Decal::DecalPlacement, TOP, LEFT, RIGHT, LEFTANDRIGHT)
