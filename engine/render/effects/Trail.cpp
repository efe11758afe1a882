#include "engine/render/effects/Trail.h"
#include "engine/core/time/Clock.h"
#include "engine/render/View.h"
#include "engine/scene/Object.h"
#include <glm/geometric.hpp>
#include <glm/gtc/matrix_transform.hpp>

REGISTER_COMPONENT(Trail, Renderer);

void Trail::OnEnabled() {
    Renderer::OnEnabled();
    Clear();
}

void Trail::OnLateUpdate() {
    double now = Clock::Time();
    std::erase_if(points, [&](const Point& point) { return now - point.madeAt > time; });
    Vec3 position = GetTransform().Position();
    if (points.empty() || glm::distance(points.back().position, position) >= stepLength)
        points.push_back({position, now});
}

Bounds Trail::WorldBounds() const {
    Vec3 min = GetTransform().Position(), max = min;
    for (const Point& point : points) {
        min = glm::min(min, point.position);
        max = glm::max(max, point.position);
    }
    Bounds bounds = BoundsOf(min, max);
    bounds.extents += std::max(startWidth, endWidth);
    return bounds;
}

Bounds Trail::MeshBounds() const {
    Bounds bounds = WorldBounds();
    return {GetTransform().PointToLocal(bounds.center), bounds.extents};
}

Mat4 Trail::ShownMatrix() const { return glm::translate(Mat4(1), GetTransform().Position()); }

const Mesh* Trail::ShownMesh(const View& view) {
    if (points.empty()) return nullptr;
    Vec3 origin = GetTransform().Position(), last = origin;
    Moment now{Clock::Time(), points.size(), origin, view.position};
    if (now == meshMoment) return &mesh;
    meshMoment = now;
    mesh.Clear();
    mesh.BeginPart();
    for (size_t i = 0; i <= points.size(); ++i) { // from the object back
        Vec3 position = i == 0 ? origin : points[points.size() - i].position;
        float age = i == 0 ? 0 : float(Clock::Time() - points[points.size() - i].madeAt) / time;
        Vec3 along = i == 0 ? points.back().position - origin : position - last;
        Vec3 side = Normalized(glm::cross(along, position - view.position)) *
                    (Lerp(startWidth, endWidth, age) * 0.5f);
        for (float edge : {-1.0f, 1.0f})
            mesh.vertices.push_back({.position = position - origin + side * edge,
                                     .uv = {age, edge * 0.5f + 0.5f},
                                     .color = color.At(age)});
        if (i > 0) {
            auto corner = uint32_t(i * 2);
            mesh.AddTriangle(corner - 2, corner - 1, corner + 1);
            mesh.AddTriangle(corner - 2, corner + 1, corner);
        }
        last = position;
    }
    return &mesh;
}
