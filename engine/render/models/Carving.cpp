#include "engine/render/models/Carving.h"
#include "engine/render/models/skin/Polygons.h"
#include <cmath>
#include <glm/geometric.hpp>

std::vector<std::vector<Vec2>> Carving::Areas(float wider) const {
    using namespace Polygons;
    std::vector<Polygon> areas;
    if (!area.empty()) {
        Polygon outline = wider == 0 ? area : Inset(area, Area(area) > 0 ? -wider : wider);
        areas.push_back(Rounded(outline, round > 0 ? round + wider : 0));
    }
    if (circle.z > 0) {
        constexpr int Sides = 18;
        Polygon& ring = areas.emplace_back();
        for (int side = 0; side < Sides; ++side) {
            float angle = 2 * Pi * float(side) / Sides;
            ring.push_back(Vec2(circle) + (circle.z + wider) * Vec2(std::cos(angle), std::sin(angle)));
        }
    }
    for (size_t i = 1; i < line.size(); ++i) {
        Vec2 along = glm::normalize(line[i] - line[i - 1]) * (width / 2), across(-along.y, along.x);
        Vec2 from = line[i - 1] - along, to = line[i] + along;
        areas.push_back({from - across, to - across, to + across, from + across});
    }
    for (size_t i = 0, shapes = areas.size(); i < shapes * size_t(count - 1); ++i) {
        Polygon next = areas[i];
        for (Vec2& point : next) point += step;
        areas.push_back(std::move(next));
    }
    return areas;
}
