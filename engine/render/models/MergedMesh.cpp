#include "engine/render/models/MergedMesh.h"
#include <GLES3/gl3.h>
#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <glm/gtc/type_precision.hpp>
#include <span>

namespace {

constexpr float Underside = -0.9f; // of a normal

// No texture lies on it.
struct PlainVertex {
    Vec3 position;
    glm::i16vec4 normal;
    Color32 color;
};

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
    Bounds own = BoundsOf(min, max);
    if (parts.empty()) BeginPart(), bounds = own;
    bounds.Include(own);
    parts[0].count += count;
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
        Mat3 turn = TurnOf(copy.place) * 32767.0f;
        for (uint32_t i = from; i <= to; ++i)
            all.push_back({Vec3(copy.place * Vec4(mesh.vertices[i].position, 1)),
                           glm::i16vec4(turn * mesh.vertices[i].normal, 0),
                           {}});
        VisitTriangles(mesh, copy.part, copy.place, [&](const uint32_t* corners, bool begins) {
            color += begins;
            for (int i = 0; i < 3; ++i) {
                triangles.push_back(first + corners[i] - from);
                all[triangles.back()].color = color[-1];
            }
        });
    }
    SetAttribute(0, 3, GL_FLOAT, sizeof(PlainVertex), offsetof(PlainVertex, position));
    SetAttribute(1, 4, GL_SHORT, sizeof(PlainVertex), offsetof(PlainVertex, normal));
    SetAttribute(5, 4, GL_UNSIGNED_BYTE, sizeof(PlainVertex), offsetof(PlainVertex, color));
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(all.size() * sizeof(PlainVertex)), all.data(), GL_STATIC_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(triangles.size() * sizeof(uint32_t)), triangles.data(),
                 GL_STATIC_DRAW);
}
