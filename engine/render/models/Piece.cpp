#include "engine/render/models/Piece.h"
#include "engine/core/Error.h"
#include "engine/render/Mesh.h"
#include "engine/render/models/Hull.h"
#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

void Piece::Place(const Skin& built, Skin& model) const {
    Mat4 place = glm::mat4_cast(Euler(turn));
    Skin placed;
    for (int row = 0; row < rows; ++row)
        for (int i = 0; i < count; ++i) {
            place[3] = Vec4(at + step * float(i) + rowStep * float(row), 1);
            placed.Add(built, place);
        }
    if (isPair) placed.AddMirrored(placed);
    for (int copy = 0; copy < copies; ++copy)
        model.Add(placed, glm::mat4_cast(AngleAxis(360 * float(copy) / float(copies), Forward)));
}

Skin Box::Build() const {
    Vec3 half = size * 0.5f;
    if (round > std::min({half.x, half.y, half.z})) throw Error("a box is rounder than half its size");
    Hull hull;
    hull.color = color;
    hull.isSmooth = isSmooth;
    hull.round = round;
    hull.steps = 1;
    float end = half.z * top.y;
    // The corners as seen from the side are cut as the edges are, as far as these leave room for it.
    float cut = std::min(round, std::min(half.y, half.z) - round * std::tan(Pi / 8));
    for (float front : {1.0f, -1.0f}) {
        std::vector<Vec2> corners = {{front * (half.z - cut), -half.y},
                                     {front * half.z, -half.y + cut},
                                     {front * end, half.y - cut},
                                     {front * (end - cut), half.y}};
        if (front < 0) std::ranges::reverse(corners);
        hull.side.insert(hull.side.end(), corners.begin(), corners.end());
    }
    hull.widths = Curve::Linear(-half.y, half.x, half.y, half.x * top.x);
    hull.carvings = carvings;
    return hull.Build();
}

Skin Plate::Build() const {
    Vec2 half = size * 0.5f;
    Skin skin;
    skin.Add({{-half.x, -half.y, 0}, {-half.x, half.y, 0}, {half.x, half.y, 0}, {half.x, -half.y, 0}},
             Forward, color);
    return skin;
}

void Sheet::AddTo(Mesh& mesh) const {
    Quat rotation = Euler(turn);
    auto corner = [&](float x, float y) {
        return Vertex{.position = at + rotation * Vec3(-x * size.x, y * size.y, 0),
                      .normal = rotation * Forward,
                      .uv = {x + 0.5f, y + 0.5f},
                      .color = color.color};
    };
    mesh.AddQuad(corner(-0.5f, -0.5f), corner(-0.5f, 0.5f), corner(0.5f, 0.5f), corner(0.5f, -0.5f));
}

Skin Turned::Build() const {
    Skin skin;
    auto at = [&](const Vec2& point, int side) {
        float angle = 2 * Pi * (float(side) + 0.5f) / float(sides);
        return Vec3(std::cos(angle) * point.y, std::sin(angle) * point.y, point.x);
    };
    for (size_t ring = 1; ring < profile.size(); ++ring) {
        Vec2 from = profile[ring - 1], to = profile[ring];
        for (int side = 0; side < sides; ++side) {
            // The outside lies to the left of the way along the profile.
            Vec2 outwards(from.y - to.y, to.x - from.x);
            std::vector<Vec3> corners, normals;
            auto add = [&](Vec2 point, int around) {
                corners.push_back(at(point, around));
                if (isSmooth && sides > 8) normals.push_back(Normalized(at(outwards, around)));
            };
            add(from, side);
            if (from.y > 0) add(from, side + 1);
            add(to, side + 1);
            if (to.y > 0) add(to, side);
            skin.Add(corners, at(outwards, side) + at(outwards, side + 1), color, normals);
        }
    }
    return skin;
}

Skin Tube::Build() const {
    Skin skin;
    if (line.size() < 2) return skin;
    std::vector<std::vector<Vec3>> rings;
    Vec3 aside(0);
    for (size_t i = 0; i < line.size(); ++i) {
        Vec3 before = i > 0 ? Normalized(line[i] - line[i - 1]) : Normalized(line[i + 1] - line[i]);
        Vec3 after = i + 1 < line.size() ? Normalized(line[i + 1] - line[i]) : before;
        Vec3 along = Normalized(before + after);
        if (i == 0) aside = glm::cross(std::abs(along.y) > 0.9f ? Forward : Up, along);
        // It turns no further than the line does, or the bar would be wrung.
        for (const Vec3& way : {before, along}) aside = Normalized(aside - way * glm::dot(aside, way));
        Vec3 over = glm::cross(along, aside);
        // Wider in the bends, so that the bar keeps its strength.
        float width = radius / std::max(glm::dot(along, before), 0.5f);
        std::vector<Vec3> ring;
        for (int side = 0; side < sides; ++side) {
            float angle = 2 * Pi * (float(side) + 0.5f) / float(sides);
            ring.push_back(line[i] + (aside * std::cos(angle) + over * std::sin(angle)) * width);
        }
        rings.push_back(std::move(ring));
    }
    for (size_t i = 1; i < rings.size(); ++i)
        for (size_t side = 0; side < size_t(sides); ++side) {
            size_t next = (side + 1) % size_t(sides);
            std::vector<Vec3> corners = {rings[i - 1][side], rings[i - 1][next], rings[i][next],
                                         rings[i][side]},
                              normals;
            for (size_t corner = 0; corner < 4 && isSmooth; ++corner)
                normals.push_back(Normalized(corners[corner] - line[i - 1 + corner / 2]));
            skin.Add(corners, corners[2] + corners[3] - line[i] * 2.0f, color, normals);
        }
    skin.Add(rings.front(), line[0] - line[1], color);
    skin.Add(rings.back(), line.back() - line[line.size() - 2], color);
    return skin;
}
