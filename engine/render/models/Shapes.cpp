#include "engine/render/models/Shapes.h"
#include <array>
#include <cmath>
#include <glm/geometric.hpp>

Vec3 Shapes::NormalOf(std::span<const Vec3> face) {
    Vec3 normal(0);
    for (size_t i = 2; i < face.size(); ++i) normal += glm::cross(face[i - 1] - face[0], face[i] - face[0]);
    return Normalized(normal);
}

void Shapes::AddFace(Mesh& mesh, std::span<const Vec3> corners, const Color32& color) {
    Vec3 normal = NormalOf(corners);
    auto first = uint32_t(mesh.vertices.size());
    for (const Vec3& corner : corners)
        mesh.vertices.push_back({.position = corner, .normal = normal, .color = color});
    for (uint32_t i = 2; i < corners.size(); ++i) mesh.AddTriangle(first, first + i - 1, first + i);
}

void Shapes::AddBox(Mesh& mesh, const Vec3& center, const Vec3& size, const Color& color) {
    Vec3 half = size * 0.5f;
    AddPulled(mesh,
              {{center.x - half.x, center.y - half.y},
               {center.x - half.x, center.y + half.y},
               {center.x + half.x, center.y + half.y},
               {center.x + half.x, center.y - half.y}},
              center.z - half.z, size.z, color);
}

void Shapes::AddTurned(Mesh& mesh, const Vec3& center, const std::vector<Vec2>& profile, int sides,
                       const Color& color) {
    auto at = [&](const Vec2& point, int side) {
        float angle = 2 * Pi * float(side) / float(sides);
        return center + Vec3(std::sin(angle) * point.x, point.y, std::cos(angle) * point.x);
    };
    for (size_t ring = 1; ring < profile.size(); ++ring)
        for (int side = 0; side < sides; ++side) {
            const Vec2 &low = profile[ring - 1], &high = profile[ring];
            std::vector<Vec3> corners;
            if (low.x > 0)
                corners = {at(low, side), at(low, side + 1)};
            else
                corners = {at(low, side)};
            corners.push_back(at(high, side + 1));
            if (high.x > 0) corners.push_back(at(high, side));
            AddFace(mesh, corners, color);
        }
}

void Shapes::AddPulled(Mesh& mesh, const std::vector<Vec2>& outline, float z, float depth,
                       const Color& color) {
    std::vector<Vec3> front, back;
    for (const Vec2& point : outline) {
        front.emplace_back(point, z);
        back.insert(back.begin(), Vec3(point, z + depth));
    }
    AddFace(mesh, front, color);
    AddFace(mesh, back, color);
    for (size_t i = 0; i < front.size(); ++i) {
        const Vec3 &a = front[i], &b = front[(i + 1) % front.size()];
        Vec3 far(0, 0, depth);
        AddFace(mesh, std::array{b, a, a + far, b + far}, color);
    }
}
