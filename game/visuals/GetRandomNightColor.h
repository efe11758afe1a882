#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/assets/Asset.h"

class Material;

// Gives each painted part of a prop one of the paints that are made for the night.
class GetRandomNightColor : public Component {
public:
    void OnStarted() override;

private:
    std::vector<AssetPtr<Material>> nightCarColors;

    SCENE_FIELDS(nightCarColors)
};
