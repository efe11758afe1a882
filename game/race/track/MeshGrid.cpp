#include "game/race/track/MeshGrid.h"
#include "engine/physics/MeshCollider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Shapes.h"
#include "engine/scene/Object.h"
#include <glm/geometric.hpp>
#include <unordered_map>

Mesh& MeshGrid::MeshAt(const Vec3& place) {
    std::pair cell(int(std::floor(place.x / cellSize)), int(std::floor(place.z / cellSize)));
    AssetPtr<Mesh>& mesh = meshes[cell];
    if (!mesh) mesh = MakeAsset<Mesh>();
    return *mesh;
}

void MeshGrid::AddFace(const std::vector<Vec3>& corners, const Color& color) {
    Shapes::AddFace(MeshAt(corners[0]), corners, color);
}

void MeshGrid::Add(const Mesh& mesh, size_t part, const Mat4& place, const Color* color) {
    const Mesh::Part& range = mesh.parts[part];
    if (range.count == 0) return;
    Mesh& all = MeshAt(Vec3(place[3]));
    Mat3 turn(place);
    std::unordered_map<uint32_t, uint32_t> copies;
    auto copyOf = [&](uint32_t index) {
        auto [copy, isNew] = copies.try_emplace(index, uint32_t(all.vertices.size()));
        if (isNew) {
            Vertex vertex = mesh.vertices[index];
            vertex.position = Vec3(place * Vec4(vertex.position, 1));
            vertex.normal = Normalized(turn * vertex.normal);
            if (color) vertex.color = *color;
            all.vertices.push_back(vertex);
        }
        return copy->second;
    };
    for (size_t i = range.first; i < range.first + range.count; i += 3) {
        uint32_t a = copyOf(mesh.indices[i]), b = copyOf(mesh.indices[i + 1]),
                 c = copyOf(mesh.indices[i + 2]);
        all.AddTriangle(a, b, c);
    }
}

void MeshGrid::Place(Object& parent, const AssetPtr<Material>& material, const std::string& tag) const {
    for (auto& [cell, mesh] : meshes) {
        mesh->FitBounds();
        Object& piece = Object::Create("Piece", &parent);
        piece.tag = tag;
        piece.transform.SetPosition(Vec3(0));
        piece.transform.SetRotation(NoRotation);
        auto& renderer = piece.Add<MeshRenderer>();
        renderer.SetMesh(mesh);
        renderer.SetMaterials({material});
        if (!tag.empty()) piece.Add<MeshCollider>();
    }
}
