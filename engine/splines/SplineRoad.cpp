#include "engine/splines/SplineRoad.h"
#include "engine/physics/colliders/MeshCollider.h"
#include "engine/render/MeshRenderer.h"
#include <algorithm>
#include <glm/geometric.hpp>

REGISTER_COMPONENT(SplineRoad);

void SplineRoad::OnCreated() {
    if (!mesh) Rebuild(); // the track may have asked for it already
}

void SplineRoad::Rebuild() {
    if (!spline || outline.size() < 2) return;
    mesh = MakeAsset<Mesh>();
    float length = spline->Length();
    int rows = std::clamp(int(std::ceil(length / std::max(spacing, 0.1f))), 1, 20000);
    // Whole pictures, so that the ends of a closed road meet.
    float pictures = std::max(std::round(length / std::max(textureLength, 0.1f)), 1.0f);
    for (int row = 0; row <= rows; ++row) {
        double percent = double(row) / rows;
        AddRow(spline->At(percent), float(percent) * pictures);
    }
    uint32_t width = uint32_t(outline.size());
    mesh->BeginPart();
    for (uint32_t near = 0; near + width < mesh->vertices.size(); ++near) {
        if ((near + 1) % width == 0) continue;
        uint32_t far = near + width;
        mesh->AddTriangle(near, far, far + 1);
        mesh->AddTriangle(near, far + 1, near + 1);
    }
    mesh->FitBounds();
    mesh->Changed();
    if (auto* renderer = Get<MeshRenderer>()) renderer->SetMesh(mesh);
    auto* collider = Get<MeshCollider>();
    if (!collider) collider = &object->Add<MeshCollider>();
    collider->SetMesh(mesh);
}

void SplineRoad::AddRow(const SplineSample& place, float v) {
    float width = 0;
    for (size_t i = 1; i < outline.size(); ++i) width += glm::distance(outline[i - 1], outline[i]);
    float u = 0;
    for (size_t i = 0; i < outline.size(); ++i) {
        if (i > 0) u += glm::distance(outline[i - 1], outline[i]) / width;
        Vec2 across = outline[std::min(i + 1, outline.size() - 1)] - outline[i > 0 ? i - 1 : 0];
        Vertex vertex;
        vertex.position = GetTransform().PointToLocal(place.position + place.rotation * Vec3(outline[i], 0));
        vertex.normal =
            GetTransform().DirectionToLocal(place.rotation * Normalized(Vec3(-across.y, across.x, 0)));
        vertex.uv = {u, v};
        mesh->vertices.push_back(vertex);
    }
}
