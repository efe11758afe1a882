#include "game/race/track/MeshGrid.h"
#include "engine/physics/colliders/MeshCollider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Shapes.h"
#include "engine/scene/Object.h"
#include <glm/geometric.hpp>

static constexpr float Underside = -0.9f; // of a normal; all is seen from above

static constexpr size_t ChunkSize = 1024; // most squares hold less

Mesh& MeshGrid::RoomAt(const Vec3& place, size_t vertices) {
    Chunks& chunks = cells[{int(std::floor(place.x / cellSize)), int(std::floor(place.z / cellSize))}];
    if (chunks.empty() || chunks.back()->vertices.size() + vertices > chunks.back()->vertices.capacity()) {
        chunks.push_back(MakeAsset<Mesh>());
        chunks.back()->vertices.reserve(std::max(vertices, ChunkSize));
    }
    return *chunks.back();
}

void MeshGrid::AddFace(const std::vector<Vec3>& corners, const Color& color) {
    Shapes::AddFace(RoomAt(corners[0], corners.size()), corners, color);
}

void MeshGrid::Add(const Mesh& mesh, size_t part, const Mat4& place,
                   const std::function<Color(const Color&)>& colorFor) {
    if (part >= mesh.parts.size() || mesh.parts[part].count == 0) return;
    Mesh& all = RoomAt(Vec3(place[3]), std::min(mesh.vertices.size(), size_t(mesh.parts[part].count)));
    Mat3 turn = Mat3(place) / glm::length(Vec3(place[0])); // it has one size along all axes
    constexpr uint32_t NotCopied = UINT32_MAX;
    std::vector<uint32_t> copies(mesh.vertices.size(), NotCopied);
    Color32 color;
    auto copyOf = [&](uint32_t index) {
        if (copies[index] == NotCopied) {
            copies[index] = uint32_t(all.vertices.size());
            const Vertex& vertex = mesh.vertices[index];
            all.vertices.push_back({.position = Vec3(place * Vec4(vertex.position, 1)),
                                    .normal = turn * vertex.normal,
                                    .color = color});
        }
        return copies[index];
    };
    const Mesh::Part& range = mesh.parts[part];
    for (size_t i = range.first; i < range.first + range.count; i += 3) {
        // All triangles of a face begin at the same corner.
        uint32_t first = mesh.indices[i];
        if ((turn * mesh.vertices[first].normal).y < Underside) continue;
        if (copies[first] == NotCopied) color = colorFor(mesh.vertices[first].color);
        uint32_t a = copyOf(first), b = copyOf(mesh.indices[i + 1]), c = copyOf(mesh.indices[i + 2]);
        all.AddTriangle(a, b, c);
    }
}

AssetPtr<Mesh> MeshGrid::Joined(const Chunks& chunks) {
    if (chunks.size() == 1) {
        chunks[0]->FitBounds();
        return chunks[0];
    }
    auto all = MakeAsset<Mesh>();
    size_t vertices = 0, indices = 0;
    for (auto& chunk : chunks) vertices += chunk->vertices.size(), indices += chunk->indices.size();
    all->vertices.reserve(vertices);
    all->indices.reserve(indices);
    all->BeginPart();
    all->parts[0].count = uint32_t(indices);
    for (auto& chunk : chunks) {
        auto first = uint32_t(all->vertices.size());
        for (uint32_t index : chunk->indices) all->indices.push_back(first + index);
        all->vertices.insert(all->vertices.end(), chunk->vertices.begin(), chunk->vertices.end());
    }
    all->FitBounds();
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
        Chunks all;
        for (auto& [cell, chunks] : cells) all.insert(all.end(), chunks.begin(), chunks.end());
        solid = &CreateAtOrigin("Solid", parent);
        solid->tag = tag;
        solid->Add<MeshCollider>().SetMesh(Joined(all));
    }
    for (; !cells.empty(); cells.erase(cells.begin())) {
        if (!material) continue;
        auto& renderer = CreateAtOrigin("Piece", parent).Add<MeshRenderer>();
        renderer.castsShadows = castsShadows;
        renderer.SetMesh(Joined(cells.begin()->second));
        renderer.SetMaterials({material});
    }
    return solid;
}
