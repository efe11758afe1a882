#include "engine/render/models/FacetMesh.h"
#include "engine/render/models/Shapes.h"

void FacetMesh::AddFace(std::span<const Vec3> face, const Color32& color) {
    Vec3 min = face[0], max = face[0];
    glm::i16vec4 normal = Packed(Shapes::NormalOf(face));
    for (const Vec3& corner : face) {
        corners.push_back({corner, normal, color});
        min = glm::min(min, corner);
        max = glm::max(max, corner);
    }
    sides.push_back(uint8_t(face.size()));
    Note(BoundsOf(min, max), uint32_t(face.size() - 2) * 3);
}

void FacetMesh::VisitTriangles(auto&& use) const {
    uint32_t first = 0;
    for (uint8_t count : sides) {
        for (uint32_t i = 2; i < count; ++i) use(first, first + i - 1, first + i);
        first += count;
    }
}

void FacetMesh::AddTriangles(std::vector<Vec3>& points, std::vector<int>& numbers) const {
    auto start = uint32_t(points.size());
    for (const PlainVertex& corner : corners) points.push_back(corner.position);
    VisitTriangles([&](auto... triangle) { (numbers.push_back(int(start + triangle)), ...); });
}

void FacetMesh::Bind() const {
    if (!BindBuffers()) return;
    std::vector<uint32_t> triangles;
    triangles.reserve(parts[0].count);
    VisitTriangles([&](auto... triangle) { (triangles.push_back(triangle), ...); });
    Send(corners, triangles);
}
