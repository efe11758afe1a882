#include "engine/physics/colliders/GroundPlan.h"
#include <algorithm>
#include <glm/common.hpp>

static constexpr float Overlap = 1;      // of neighbouring cells: an area that is no wider lies in one
static constexpr float Rounding = 0.05f; // rays also hit the very edges of triangles
static constexpr float SmallestCell = 4;
static constexpr int MostCells = 512; // along one side

void GroundPlan::Area::Add(const Vec3& point) {
    low = glm::min(low, Vec2(point.x, point.z));
    high = glm::max(high, Vec2(point.x, point.z));
}

GroundPlan::GroundPlan(const std::vector<Vec3>& points, const std::vector<int>& corners,
                       const std::vector<int>& order) {
    Area whole;
    for (const Vec3& point : points) whole.Add(point);
    Vec2 extent = whole.high - whole.low;
    origin = whole.low;
    cellSize = std::max(SmallestCell, std::max(extent.x, extent.y) / MostCells);
    size = glm::ivec2(extent / cellSize) + 1;

    auto forEach = [&](auto&& visit) {
        for (int triangle : order) {
            Area area;
            for (int i = 0; i < 3; ++i) area.Add(points[size_t(corners[size_t(3 * triangle + i)])]);
            glm::ivec2 first = CellAt(area.low - Overlap), last = CellAt(area.high + Overlap);
            area.low -= Rounding;
            area.high += Rounding;
            for (int y = first.y; y <= last.y; ++y)
                for (int x = first.x; x <= last.x; ++x) visit(size_t(y * size.x + x), Member{triangle, area});
        }
    };
    ends.resize(size_t(size.x * size.y) + 1);
    forEach([&](size_t cell, const Member&) { ++ends[cell + 1]; });
    for (size_t cell = 1; cell < ends.size(); ++cell) ends[cell] += ends[cell - 1];
    members.resize(ends.back());
    forEach([&](size_t cell, const Member& member) { members[ends[cell]++] = member; });
}

glm::ivec2 GroundPlan::CellAt(const Vec2& place) const {
    return glm::ivec2(glm::clamp((place - origin) / cellSize, Vec2(0), Vec2(size - 1)));
}

std::optional<std::span<const GroundPlan::Member>> GroundPlan::Around(const Area& area) const {
    glm::ivec2 cell = CellAt((area.low + area.high) / 2.0f);
    Vec2 low = origin + Vec2(cell) * cellSize - Overlap, high = low + cellSize + 2 * Overlap;
    if (area.low.x < low.x || area.low.y < low.y || area.high.x > high.x || area.high.y > high.y) return {};
    size_t index = size_t(cell.y * size.x + cell.x), start = index > 0 ? ends[index - 1] : 0;
    return std::span(members).subspan(start, ends[index] - start);
}
