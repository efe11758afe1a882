#include "engine/render/SkinnedRenderer.h"

REGISTER_COMPONENT(SkinnedRenderer, MeshRenderer);

void SkinnedRenderer::SetBlendShape(size_t index, float weight) {
    if (index >= weights.size()) weights.resize(index + 1);
    weights[index] = weight;
}

const Mesh* SkinnedRenderer::ShownMesh(const View&) {
    const AssetPtr<Mesh>& mesh = SharedMesh();
    if (!mesh) return nullptr;
    if (mesh == bentFrom && weights == bentBy) return &bent;
    if (mesh != bentFrom) {
        bent.indices = mesh->indices;
        bent.parts = mesh->parts;
        bent.Changed();
    }
    bent.vertices = mesh->vertices;
    for (size_t shape = 0; shape < std::min(weights.size(), mesh->blendShapes.size()); ++shape) {
        const std::vector<Vec3>& moves = mesh->blendShapes[shape];
        for (size_t i = 0; i < std::min(moves.size(), bent.vertices.size()); ++i)
            bent.vertices[i].position += moves[i] * (weights[shape] / 100);
    }
    bent.VerticesChanged();
    bentFrom = mesh;
    bentBy = weights;
    return &bent;
}
