#include "engine/render/Renderer.h"
#include "engine/render/View.h"
#include "engine/render/gpu/DrawList.h"
#include "engine/scene/Object.h"
#include "engine/scene/assets/Assets.h"
#include <map>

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

Mat4 Renderer::ShownMatrix() const { return GetTransform().Matrix(); }

// One that every renderer of a kind shares.
static const Material* UsualMaterial(const char* shader) {
    static std::map<std::string_view, Material>& materials = *new std::map<std::string_view, Material>;
    auto [place, isNew] = materials.try_emplace(shader);
    if (isNew) place->second.shader = Assets::Load<Shader>(shader);
    return &place->second;
}

const Material* Renderer::MaterialOf(size_t slot) const {
    const Material* material =
        materials.empty() ? nullptr : materials[std::min(slot, materials.size() - 1)].Get();
    if (material && material->shader) return material;
    const char* usual = UsualShader();
    return *usual ? UsualMaterial(usual) : nullptr;
}

void Renderer::AddDraws(const View& view, DrawList& list, const Material* instead, const Properties& values) {
    const Mesh* mesh = ShownMesh(view);
    if (!mesh) return;
    Bounds bounds = WorldBounds();
    Draw draw{.mesh = mesh,
              .matrix = ShownMatrix(),
              .texture = ShownTexture(),
              .overrides = &values,
              .order = sortingOrder,
              .center = bounds.center,
              .extents = bounds.extents};
    // What lies side by side in the mesh and looks alike is one draw; in shadows all looks alike.
    auto add = [&](const Mesh::Part& part, const Material* material) {
        if (part.count == 0) return;
        bool goesOn = (view.isShadow || draw.material == material) && draw.material &&
                      draw.part.first + draw.part.count == part.first &&
                      draw.material->shader->sides == material->shader->sides;
        if (draw.material && !goesOn) list.Add(draw);
        draw.part = goesOn ? Mesh::Part{draw.part.first, draw.part.count + part.count} : part;
        draw.material = material;
    };
    for (size_t slot = 0; slot < mesh->parts.size(); ++slot) {
        const Material* material = instead ? instead : MaterialOf(slot);
        if (material && (!view.isShadow || material->CastsShadow())) add(mesh->parts[slot], material);
    }
    if (draw.material) list.Add(draw);
}
