#include "engine/render/Renderer.h"
#include "engine/render/DrawList.h"
#include "engine/render/View.h"
#include "engine/scene/Object.h"

REGISTER_COMPONENT(Renderer, Drawable);

const Renderer::Materials& Renderer::OwnMaterials() {
    if (!areOwn)
        for (auto& material : materials)
            if (material) material = material->Copy();
    areOwn = true;
    return materials;
}

void Renderer::SetMaterials(Materials newMaterials) {
    materials = std::move(newMaterials);
    areOwn = true;
}

void Renderer::SetMaterial(AssetPtr<Material> material, size_t slot) {
    Materials changed = OwnMaterials();
    changed.resize(std::max(changed.size(), slot + 1));
    changed[slot] = std::move(material);
    SetMaterials(std::move(changed));
}

Bounds Renderer::WorldBounds() const { return MeshBounds().Transformed(GetTransform().Matrix()); }

bool Renderer::IsSeenBy(const View& view) const {
    return Drawable::IsSeenBy(view) && (castsShadows || !view.isShadow) && view.MaySee(WorldBounds());
}

void Renderer::AddDraws(const View& view, DrawList& list) {
    const Mesh* mesh = ShownMesh();
    if (!mesh) return;
    Bounds bounds = WorldBounds();
    Draw draw{.mesh = mesh,
              .matrix = GetTransform().Matrix(),
              .overrides = &overrides,
              .order = sortingOrder,
              .center = bounds.center,
              .extents = bounds.extents};
    for (size_t slot = 0; slot < mesh->parts.size() && !materials.empty(); ++slot) {
        draw.part = mesh->parts[slot];
        draw.material = materials[std::min(slot, materials.size() - 1)].Get();
        if (!draw.material || !draw.material->shader) continue;
        // What one can look through casts no shadow.
        if (!view.isShadow || draw.material->Queue() <= Shader::LastSolidQueue) list.Add(draw);
    }
}
