#include "engine/render/models/skin/CornerMap.h"
#include <algorithm>
#include <glm/geometric.hpp>

bool CornerMap::LiesBetween(const Vec3& point, const Vec3& a, const Vec3& b) {
    float length = glm::distance(a, b);
    if (length == 0) return false;
    Vec3 along = (b - a) / length;
    float place = glm::dot(point - a, along);
    return place > 0 && place < length && glm::distance(a + along * place, point) < Tolerance;
}

uint64_t CornerMap::Key(const Box& box) {
    auto part = [](int value) { return uint64_t(value) & 0x1FFFFF; };
    return part(box.x) << 42 | part(box.y) << 21 | part(box.z);
}

// Those in the box that two places span.
template <class Use> void CornerMap::Visit(const Vec3& a, const Vec3& b, Use&& use) const {
    Vec3 low = glm::min(a, b) - 2 * Tolerance, high = glm::max(a, b) + 2 * Tolerance;
    auto offer = [&](int index) {
        const Vec3& corner = At(index);
        if (corner.x >= low.x && corner.x <= high.x && corner.z >= low.z && corner.z <= high.z &&
            corner.y >= low.y && corner.y <= high.y)
            use(index, corner);
    };
    Box min = BoxOf(low), max = BoxOf(high), box;
    Vec3 count(max - min + 1);
    constexpr float CornersPerBox = 8; // are passed over in the time that it takes to find a box
    if (count.x * count.y * count.z * CornersPerBox > float(corners.size())) {
        for (int i = 0; i < int(corners.size()); ++i) offer(i);
        return;
    }
    for (box.x = min.x; box.x <= max.x; ++box.x)
        for (box.y = min.y; box.y <= max.y; ++box.y)
            for (box.z = min.z; box.z <= max.z; ++box.z)
                if (auto found = boxes.find(Key(box)); found != boxes.end())
                    for (int corner : found->second) offer(corner);
}

int CornerMap::Add(const Vec3& corner) {
    int known = -1;
    Visit(corner, corner, [&](int index, const Vec3& point) {
        if (known < 0 && glm::distance(point, corner) < Tolerance) known = index;
    });
    if (known >= 0) return known;
    corners.push_back(corner);
    boxes[Key(BoxOf(corner))].push_back(int(corners.size()) - 1);
    return int(corners.size()) - 1;
}

std::vector<int> CornerMap::Joined(const std::vector<int>& loop) const {
    std::vector<int> joined;
    for (size_t i = 0; i < loop.size(); ++i) {
        int here = loop[i], next = loop[(i + 1) % loop.size()];
        if (here == next) continue;
        joined.push_back(here);
        AddBetween(here, next, joined);
    }
    return joined;
}

void CornerMap::AddBetween(int from, int to, std::vector<int>& joined) const {
    const Vec3 &a = At(from), &b = At(to);
    float length = glm::distance(a, b);
    Vec3 along = (b - a) / length;
    size_t first = joined.size();
    auto placeOf = [&](int corner) { return glm::dot(At(corner) - a, along); };
    Visit(a, b, [&](int corner, const Vec3& point) {
        Vec3 way = point - a;
        float place = glm::dot(way, along);
        Vec3 aside = way - along * place;
        if (glm::dot(aside, aside) < 4 * Tolerance * Tolerance && place > Tolerance &&
            place < length - Tolerance)
            joined.push_back(corner);
    });
    std::sort(joined.begin() + std::ptrdiff_t(first), joined.end(),
              [&](int left, int right) { return placeOf(left) < placeOf(right); });
}
