#include "game/track/scenery/Plots.h"
#include "game/track/Course.h"
#include <algorithm>
#include <glm/geometric.hpp>

static constexpr float RoadStep = 3;
// The race's camera never turns: it looks down along Z, and things hide about their height behind them.
static constexpr float SeenOver = 2.5f; // what is lower hides no car
static constexpr float Verge = 4;       // beside the road, where cars get too

Plot Plot::Below(const Bounds& box, const Pose& pose) {
    Vec3 center = pose.PointToWorld(box.center), right = pose.rotation * Right;
    return {{center.x, center.z}, {box.extents.x, box.extents.z}, glm::normalize(Vec2(right.x, right.z))};
}

std::array<Vec2, 4> Plot::Corners() const {
    Vec2 across = right * half.x, along = Ahead() * half.y;
    return {center - across - along, center - across + along, center + across + along,
            center + across - along};
}

float Plot::DistanceTo(Vec2 point) const {
    Vec2 way = point - center, own(glm::dot(way, right), glm::dot(way, Ahead()));
    return glm::length(glm::max(glm::abs(own) - half, Vec2(0)));
}

bool Plot::Overlaps(const Plot& other) const {
    Vec2 apart = glm::abs(center - other.center);
    if (std::max(apart.x, apart.y) > half.x + half.y + other.half.x + other.half.y) return false;
    auto reach = [](const Plot& plot, Vec2 axis) {
        return plot.half.x * std::abs(glm::dot(plot.right, axis)) +
               plot.half.y * std::abs(glm::dot(plot.Ahead(), axis));
    };
    for (Vec2 axis : {right, Ahead(), other.right, other.Ahead()})
        if (std::abs(glm::dot(other.center - center, axis)) >= reach(*this, axis) + reach(other, axis))
            return false;
    return true;
}

Plots::Plots(const Course& course) {
    int count = int(course.Road().Length() / RoadStep);
    for (int i = 0; i < count; ++i) {
        Course::Slice slice = course.At(double(i) / count);
        road.push_back({{slice.middle.x, slice.middle.z}, slice.halfWidth});
    }
}

Rect Plots::Area(float margin) const {
    Vec2 low(INFINITY), high(-INFINITY);
    for (const RoadPlace& place : road) {
        low = glm::min(low, place.middle - margin);
        high = glm::max(high, place.middle + margin);
    }
    return {low, high - low};
}

bool Plots::IsNearRoad(const Plot& plot, float limit) const {
    for (size_t i = 0; i < road.size(); ++i) {
        float distance = plot.DistanceTo(road[i].middle) - road[i].halfWidth;
        if (distance < limit) return true;
        i += size_t((distance - limit) / (1.25f * RoadStep)); // no sooner can the road have come near enough
    }
    return false;
}

bool Plots::HidesRoad(const Plot& plot, float height) const {
    Plot hidden = plot;
    for (float behind = height - SeenOver; behind > 0; behind -= 2 * RoadStep) {
        hidden.center.y = plot.center.y + behind;
        if (IsNearRoad(hidden, Verge)) return true;
    }
    return false;
}

// The first and the last one that it may touch.
static std::pair<int, int> RowsBelow(const Plot& plot) {
    constexpr float Depth = 20;
    float reach = plot.half.x + plot.half.y;
    return {int(std::floor((plot.center.y - reach) / Depth)),
            int(std::floor((plot.center.y + reach) / Depth))};
}

bool Plots::IsFree(const Plot& plot) const {
    auto [first, last] = RowsBelow(plot);
    for (auto row = taken.lower_bound(first); row != taken.end() && row->first <= last; ++row)
        for (const Plot& other : row->second)
            if (plot.Overlaps(other)) return false;
    return true;
}

void Plots::Take(const Plot& plot) {
    auto [first, last] = RowsBelow(plot);
    for (int row = first; row <= last; ++row) taken[row].push_back(plot);
}
