#pragma once
#include "engine/render/Renderer.h"

// Shows a mesh that does not change its shape by itself.
class MeshRenderer : public Renderer {
public:
    // The asset; other renderers may show it too.
    const AssetPtr<Mesh>& SharedMesh() const { return mesh; }
    // A copy for this renderer, made when first asked for; a mesh that was set counts as its own.
    AssetPtr<Mesh> OwnMesh();
    void SetMesh(AssetPtr<Mesh> newMesh);

    Bounds MeshBounds() const override { return mesh ? mesh->bounds : Bounds(); }

protected:
    const Mesh* ShownMesh(const View&) override { return mesh.Get(); }

private:
    AssetPtr<Mesh> mesh;
    bool isOwn = false;

    SCENE_FIELDS(mesh)
};
