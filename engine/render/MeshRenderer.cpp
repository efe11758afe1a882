#include "engine/render/MeshRenderer.h"

REGISTER_COMPONENT(MeshRenderer, Renderer);

AssetPtr<Mesh> MeshRenderer::OwnMesh() {
    if (!isOwn && mesh) mesh = mesh->Copy();
    isOwn = true;
    return mesh;
}

void MeshRenderer::SetMesh(AssetPtr<Mesh> newMesh) {
    mesh = std::move(newMesh);
    isOwn = true;
}
