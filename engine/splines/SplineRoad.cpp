#include "engine/splines/SplineRoad.h"
#include "engine/physics/MeshCollider.h"
#include <glm/geometric.hpp>

REGISTER_COMPONENT(SplineRoad);

void SplineRoad::OnCreated() {
    if (geometry.indices.empty()) Rebuild();
}

void SplineRoad::Rebuild() {
    geometry = {};
    if (!spline || outline.size() < 2) return;
    float length = spline->Length();
    int rows = std::clamp(int(std::ceil(length / std::max(spacing, 0.1f))), 1, 20000);
    // Whole pictures, so that the ends of a closed road meet.
    float pictures = std::max(std::round(length / std::max(textureLength, 0.1f)), 1.0f);
    for (int row = 0; row <= rows; ++row) {
        double percent = double(row) / rows;
        AddRow(spline->At(percent), float(percent) * pictures);
    }
    int width = int(outline.size());
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column + 1 < width; ++column) {
            int near = row * width + column, far = near + width;
            for (int corner : {near, far, far + 1, near, far + 1, near + 1})
                geometry.indices.push_back(corner);
        }
    auto* collider = Get<MeshCollider>();
    if (!collider) collider = &object->Add<MeshCollider>();
    collider->SetTriangles(geometry.positions, geometry.indices);
}

void SplineRoad::AddRow(const SplineSample& place, float v) {
    float width = 0;
    for (size_t i = 1; i < outline.size(); ++i) width += glm::distance(outline[i - 1], outline[i]);
    float u = 0;
    for (size_t i = 0; i < outline.size(); ++i) {
        if (i > 0) u += glm::distance(outline[i - 1], outline[i]) / width;
        Vec2 across = outline[std::min(i + 1, outline.size() - 1)] - outline[i > 0 ? i - 1 : 0];
        Vec3 position = place.position + place.rotation * Vec3(outline[i], 0);
        geometry.positions.push_back(GetTransform().PointToLocal(position));
        geometry.normals.push_back(
            GetTransform().DirectionToLocal(place.rotation * Normalized(Vec3(-across.y, across.x, 0))));
        geometry.uvs.emplace_back(u, v);
    }
}
