#include "game/race/track/MeshGrid.h"
#include "engine/physics/colliders/MeshCollider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Shapes.h"
#include "engine/scene/Object.h"

template <class T> T& MeshGrid::At(const Vec3& place) {
    auto& mesh = cells[{int(std::floor(place.x / cellSize)), int(std::floor(place.z / cellSize))}];
    if (!mesh) mesh = MakeAsset<T>().Shared();
    return static_cast<T&>(*mesh);
}

void MeshGrid::AddFace(const std::vector<Vec3>& corners, const Color& color) {
    Shapes::AddFace(At<Mesh>(corners[0]), corners, color);
}

void MeshGrid::Add(const AssetPtr<Mesh>& mesh, size_t part, const Mat4& place,
                   const std::function<Color(const Color&)>& colorFor) {
    At<MergedMesh>(Vec3(place[3])).Add(mesh, part, place, colorFor);
}

AssetPtr<Mesh> MeshGrid::Joined() const {
    auto all = MakeAsset<Mesh>();
    size_t vertices = 0, indices = 0;
    for (auto& [cell, mesh] : cells) vertices += mesh->vertices.size(), indices += mesh->indices.size();
    all->vertices.reserve(vertices);
    all->indices.reserve(indices);
    for (auto& [cell, mesh] : cells) {
        auto first = uint32_t(all->vertices.size());
        for (uint32_t index : mesh->indices) all->indices.push_back(first + index);
        all->vertices.insert(all->vertices.end(), mesh->vertices.begin(), mesh->vertices.end());
    }
    return all;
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
        solid->Add<MeshCollider>().SetMesh(Joined());
    }
    for (; !cells.empty(); cells.erase(cells.begin())) {
        AssetPtr<Mesh>& mesh = cells.begin()->second;
        if (!material || mesh->parts.empty()) continue;
        if (!mesh->vertices.empty()) mesh->FitBounds(); // merged ones know theirs
        auto& renderer = CreateAtOrigin("Piece", parent).Add<MeshRenderer>();
        renderer.castsShadows = castsShadows;
        renderer.SetMesh(mesh);
        renderer.SetMaterials({material});
    }
    return solid;
}
