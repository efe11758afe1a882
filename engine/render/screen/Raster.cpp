#include "engine/render/screen/Raster.h"

Raster::Raster(Vec2 size) : count(glm::ceil(size / float(Side))), squares(size_t(count.x * count.y)) {}

void Raster::Add(const Rect& area, uint64_t look) {
    glm::ivec2 first = glm::max(glm::ivec2(glm::floor(area.min / float(Side))), 0);
    glm::ivec2 last = glm::min(glm::ivec2(glm::floor(area.Max() / float(Side))), count - 1);
    for (int y = first.y; y <= last.y; ++y)
        for (int x = first.x; x <= last.x; ++x) squares[size_t(y * count.x + x)].Add(look);
}

static float Area(const Rect& rect) { return rect.size.x * rect.size.y; }

std::vector<Rect> Raster::Differences(const Raster& other) const {
    if (count != other.count) return {{{0, 0}, Vec2(count * Side)}};
    // Each area costs about as much as drawing so many pixels.
    constexpr float CostOfArea = 8 * Side * Side;
    std::vector<Rect> areas;
    for (int y = 0; y < count.y; ++y) {
        int first = count.x, last = -1;
        for (int x = 0; x < count.x; ++x) {
            size_t i = size_t(y * count.x + x);
            if (squares[i].Number() != other.squares[i].Number()) first = std::min(first, x), last = x;
        }
        if (last < 0) continue;
        Rect row{Vec2(first, y) * float(Side), Vec2(last + 1 - first, 1) * float(Side)};
        if (!areas.empty()) {
            Rect& before = areas.back();
            Rect both = Around(before, row);
            if (Area(both) < Area(before) + Area(row) + CostOfArea) {
                before = both;
                continue;
            }
        }
        areas.push_back(row);
    }
    return areas;
}
