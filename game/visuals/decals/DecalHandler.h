#pragma once
#include "engine/render/gpu/Shader.h"
#include "engine/scene/Component.h"
#include "game/visuals/decals/Decal.h"

// Knows all decals, and lends out the layers on which cars wear them: a projector paints whatever is on its
// layer.
class DecalHandler : public Component {
public:
    AssetPtr<Shader> colorDecalShader, tintDecalShader, colorDecalGhostShader, tintDecalGhostShader;
    AssetPtr<Texture> ditherTexture;

    // None when there is none of that name.
    AssetPtr<Decal> GetDecal(const std::string& decalName) const;
    // With all of them lent out, cars share the first one.
    static int GetDecalLayer();
    static void ReturnDecalLayer(int layer);

    void OnCreated() override;

private:
    static inline std::vector<int> activeDecalLayers = {20, 21, 22, 23}; // not lent out

    std::vector<AssetPtr<Decal>> decals;
    std::unordered_map<std::string, AssetPtr<Decal>> decalDictionary;

    SCENE_FIELDS(colorDecalShader, tintDecalShader, colorDecalGhostShader, tintDecalGhostShader,
                 ditherTexture, decals)
};
