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
    virtual Bounds WorldBounds() const;

    bool IsSeenBy(const View& view) const override;
    void AddDraws(const View& view, DrawList& list) override { AddDraws(view, list, nullptr, overrides); }
    // All parts in one material, unless that is none.
    void AddDraws(const View& view, DrawList& list, const Material* instead, const Properties& values);

protected:
    virtual const Mesh* ShownMesh(const View& view) = 0;
    virtual Mat4 ShownMatrix() const;
    // In place of the materials' own one.
    virtual const Texture* ShownTexture() const { return nullptr; }
    // The name of what slots without a material are drawn with; empty: not at all.
    virtual const char* UsualShader() const { return ""; }

private:
    const Material* MaterialOf(size_t slot) const;

    Materials materials;
    bool areOwn = false;

    SCENE_FIELDS(materials, sortingOrder, castsShadows)
};
