#include "engine/render/models/MergedMesh.h"
#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <span>

namespace {

constexpr float Underside = -0.9f; // of a normal

// It has one size along all axes.
Mat3 TurnOf(const Mat4& place) { return Mat3(place) / glm::length(Vec3(place[0])); }

// Calls use(corners, begins) for the triangles that show: all of a face begin at its same corner.
void VisitTriangles(const Mesh& mesh, size_t part, const Mat4& place, auto&& use) {
    Mat3 turn = TurnOf(place);
    uint32_t last = UINT32_MAX;
    for (uint32_t i = 0; i < mesh.parts[part].count; i += 3) {
        const uint32_t* corners = &mesh.indices[mesh.parts[part].first + i];
        if ((turn * mesh.vertices[*corners].normal).y < Underside) continue;
        use(corners, *corners != last);
        last = *corners;
    }
}

}

void MergedMesh::Add(const AssetPtr<Mesh>& mesh, size_t part, const Mat4& place,
                     const std::function<Color(const Color&)>& colorFor) {
    if (part >= mesh->parts.size()) return;
    Vec3 min(INFINITY), max(-INFINITY);
    uint32_t count = 0;
    VisitTriangles(*mesh, part, place, [&](const uint32_t* corners, bool begins) {
        if (begins) colors.emplace_back(colorFor(mesh->vertices[*corners].color));
        for (int i = 0; i < 3; ++i) {
            Vec3 corner(place * Vec4(mesh->vertices[corners[i]].position, 1));
            min = glm::min(min, corner);
            max = glm::max(max, corner);
        }
        count += 3;
    });
    if (count == 0) return;
    copies.push_back({mesh, part, place});
    Note(BoundsOf(min, max), count);
}

void MergedMesh::Bind() const {
    if (!BindBuffers()) return;
    std::vector<PlainVertex> all;
    std::vector<uint32_t> triangles;
    triangles.reserve(parts[0].count);
    auto color = colors.begin();
    for (const Copy& copy : copies) {
        const Mesh& mesh = *copy.mesh;
        const Part& part = mesh.parts[copy.part];
        auto [from, to] = std::ranges::minmax(std::span(mesh.indices).subspan(part.first, part.count));
        auto first = uint32_t(all.size());
        Mat3 turn = TurnOf(copy.place);
        for (uint32_t i = from; i <= to; ++i)
            all.push_back({Vec3(copy.place * Vec4(mesh.vertices[i].position, 1)),
                           Packed(turn * mesh.vertices[i].normal),
                           {}});
        VisitTriangles(mesh, copy.part, copy.place, [&](const uint32_t* corners, bool begins) {
            color += begins;
            for (int i = 0; i < 3; ++i) {
                triangles.push_back(first + corners[i] - from);
                all[triangles.back()].color = color[-1];
            }
        });
    }
    Send(all, triangles);
}
