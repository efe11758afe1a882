#pragma once
#include "engine/core/math/Color.h"
#include "engine/scene/Component.h"
#include "engine/scene/assets/Asset.h"

class Texture;

// A band of clouds around the scene. Its shader moves them.
class CloudCylinder : public Component {
public:
    void OnStarted() override;

private:
    AssetPtr<Texture> texture;
    Color color;
    Vec3 speed{0, 0, 0};
    bool makeMoreTransparentDuringNight = false;

    SCENE_FIELDS(texture, color, speed, makeMoreTransparentDuringNight)
};
