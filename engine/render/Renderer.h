#pragma once
#include "engine/render/Drawable.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"

// Shows a mesh in the 3D world, each of its parts in the material of that slot.
class Renderer : public Drawable {
public:
    using Materials = std::vector<AssetPtr<Material>>;

    int sortingOrder = 0;
    bool castsShadows = true;
    // Values that go before those of the materials, for this renderer alone.
    Properties overrides;

    // The assets themselves: a change shows wherever they are used.
    const Materials& SharedMaterials() const { return materials; }
    // Copies for this renderer, made when first asked for; materials that were set count as its own.
    const Materials& OwnMaterials();
    AssetPtr<Material> OwnMaterial() { return OwnMaterials().empty() ? nullptr : OwnMaterials()[0]; }
    void SetMaterials(Materials newMaterials);
    void SetMaterial(AssetPtr<Material> material, size_t slot = 0);

    // Of the mesh, in its own space.
    virtual Bounds MeshBounds() const = 0;
    Bounds WorldBounds() const;

    bool IsSeenBy(const View& view) const override;
    void AddDraws(const View& view, DrawList& list) override;

protected:
    virtual const Mesh* ShownMesh() = 0;

private:
    Materials materials;
    bool areOwn = false;

    SCENE_FIELDS(materials, sortingOrder, castsShadows)
};
