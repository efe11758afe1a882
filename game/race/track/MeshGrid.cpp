#include "game/race/track/MeshGrid.h"
#include "engine/physics/colliders/MeshCollider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Shapes.h"
#include "engine/scene/Object.h"
#include <glm/geometric.hpp>

static constexpr float Underside = -0.9f; // of a normal; all is seen from above

Mesh& MeshGrid::MeshAt(const Vec3& place) {
    std::pair cell(int(std::floor(place.x / cellSize)), int(std::floor(place.z / cellSize)));
    AssetPtr<Mesh>& mesh = meshes[cell];
    if (!mesh) mesh = MakeAsset<Mesh>();
    return *mesh;
}

void MeshGrid::AddFace(const std::vector<Vec3>& corners, const Color& color) {
    Shapes::AddFace(MeshAt(corners[0]), corners, color);
}

void MeshGrid::Add(const Mesh& mesh, size_t part, const Mat4& place,
                   const std::function<Color(const Color&)>& colorFor) {
    if (part >= mesh.parts.size() || mesh.parts[part].count == 0) return;
    Mesh& all = MeshAt(Vec3(place[3]));
    Mat3 turn(place);
    constexpr uint32_t NotCopied = UINT32_MAX;
    std::vector<uint32_t> copies(mesh.vertices.size(), NotCopied);
    Color32 color;
    auto copyOf = [&](uint32_t index) {
        if (copies[index] == NotCopied) {
            copies[index] = uint32_t(all.vertices.size());
            const Vertex& vertex = mesh.vertices[index];
            all.vertices.push_back({.position = Vec3(place * Vec4(vertex.position, 1)),
                                    .normal = Normalized(turn * vertex.normal),
                                    .color = color});
        }
        return copies[index];
    };
    const Mesh::Part& range = mesh.parts[part];
    for (size_t i = range.first; i < range.first + range.count; i += 3) {
        // All triangles of a face begin at the same corner.
        uint32_t first = mesh.indices[i];
        if (Normalized(turn * mesh.vertices[first].normal).y < Underside) continue;
        if (copies[first] == NotCopied) color = colorFor(mesh.vertices[first].color);
        uint32_t a = copyOf(first), b = copyOf(mesh.indices[i + 1]), c = copyOf(mesh.indices[i + 2]);
        all.AddTriangle(a, b, c);
    }
}

AssetPtr<Mesh> MeshGrid::Joined() const {
    auto all = MakeAsset<Mesh>();
    for (auto& [cell, mesh] : meshes) {
        for (uint32_t index : mesh->indices) all->indices.push_back(uint32_t(all->vertices.size()) + index);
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

Object* MeshGrid::Place(Object& parent, const AssetPtr<Material>& material, const std::string& tag) const {
    Object* solid = nullptr;
    // In one piece: each collider costs some time in every physics step, however far away it is.
    if (!tag.empty()) {
        solid = &CreateAtOrigin("Solid", parent);
        solid->tag = tag;
        solid->Add<MeshCollider>().SetMesh(Joined());
    }
    if (!material) return solid;
    for (auto& [cell, mesh] : meshes) {
        mesh->vertices.shrink_to_fit();
        mesh->FitBounds();
        auto& renderer = CreateAtOrigin("Piece", parent).Add<MeshRenderer>();
        renderer.castsShadows = castsShadows;
        renderer.SetMesh(mesh);
        renderer.SetMaterials({material});
    }
    return solid;
}
