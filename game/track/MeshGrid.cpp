#include "game/track/MeshGrid.h"
#include "engine/physics/colliders/MeshCollider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/models/FacetMesh.h"
#include "engine/scene/Object.h"

template <class T> T& MeshGrid::At(const Vec3& place) {
    auto& mesh = cells[{int(std::floor(place.x / cellSize)), int(std::floor(place.z / cellSize))}];
    if (!mesh) mesh = MakeAsset<T>().Shared();
    return static_cast<T&>(*mesh);
}

void MeshGrid::AddFace(std::span<const Vec3> corners, const Color& color) {
    At<FacetMesh>(corners[0]).AddFace(corners, color);
}

void MeshGrid::Add(const AssetPtr<Mesh>& mesh, size_t part, const Mat4& place,
                   const std::function<Color(const Color&)>& colorFor) {
    At<MergedMesh>(Vec3(place[3])).Add(mesh, part, place, colorFor);
}

static Object& CreateAtOrigin(const std::string& name, Object& parent) {
    Object& made = Object::Create(name, &parent);
    made.transform.SetPosition(Vec3(0));
    made.transform.SetRotation(NoRotation);
    return made;
}

Object* MeshGrid::Place(Object& parent, const AssetPtr<Material>& material, const std::string& tag) {
    Object* solid = nullptr;
    // In one piece: each collider costs some time in every physics step, however far away it is.
    if (!tag.empty()) {
        solid = &CreateAtOrigin("Solid", parent);
        solid->tag = tag;
        std::vector<AssetPtr<Mesh>> all;
        for (auto& [cell, mesh] : cells) all.push_back(mesh);
        solid->Add<MeshCollider>().SetMeshes(std::move(all));
    }
    for (; !cells.empty(); cells.erase(cells.begin())) {
        AssetPtr<Mesh>& mesh = cells.begin()->second;
        if (!material || mesh->parts.empty()) continue;
        auto& renderer = CreateAtOrigin("Piece", parent).Add<MeshRenderer>();
        renderer.castsShadows = castsShadows;
        renderer.SetMesh(mesh);
        renderer.SetMaterials({material});
    }
    return solid;
}
