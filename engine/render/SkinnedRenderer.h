#pragma once
#include "engine/render/MeshRenderer.h"

// Shows a mesh that can be bent into its blend shapes.
class SkinnedRenderer : public MeshRenderer {
public:
    // 0 to 100.
    float BlendShape(size_t index) const { return index < weights.size() ? weights[index] : 0; }
    void SetBlendShape(size_t index, float weight);

protected:
    const Mesh* ShownMesh(const View& view) override;

private:
    std::vector<float> weights;
    // The mesh as it is bent now.
    Mesh bent;
    AssetPtr<Mesh> bentFrom;
    std::vector<float> bentBy;

    SCENE_FIELDS(weights)
};
