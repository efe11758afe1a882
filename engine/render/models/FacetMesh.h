#pragma once
#include "engine/render/models/PlainMesh.h"
#include <span>

// Flat faces, each in one colour.
class FacetMesh : public PlainMesh {
public:
    void AddFace(std::span<const Vec3> corners, const Color32& color);

    void AddTriangles(std::vector<Vec3>& points, std::vector<int>& corners) const override;
    void Bind() const override;

private:
    // Calls use(a, b, c) with the numbers of its corners.
    void VisitTriangles(auto&& use) const;

    std::vector<PlainVertex> corners;
    std::vector<uint8_t> sides; // of each face
};
