#include "engine/render/models/skin/Polygons.h"
#include <algorithm>
#include <glm/geometric.hpp>

Polygons::Polygon Polygons::Inset(const Polygon& polygon, float distance) {
    Polygon smaller;
    for (size_t i = 0; i < polygon.size(); ++i) {
        const Vec2 &before = polygon[(i + polygon.size() - 1) % polygon.size()], &here = polygon[i],
                   &next = polygon[(i + 1) % polygon.size()];
        Vec2 a = glm::normalize(here - before), b = glm::normalize(next - here);
        Vec2 inA(-a.y, a.x), inB(-b.y, b.x);
        smaller.push_back(here + (inA + inB) * (distance / std::max(1 + glm::dot(inA, inB), 0.3f)));
    }
    return smaller;
}

float Polygons::Area(const Polygon& polygon) {
    float area = 0;
    for (size_t i = 0; i < polygon.size(); ++i) {
        const Vec2 &a = polygon[i], &b = polygon[(i + 1) % polygon.size()];
        area += (a.x * b.y - b.x * a.y) / 2;
    }
    return area;
}

Polygons::Polygon Polygons::Clip(const Polygon& polygon, Vec2 inwards, Vec2 point) {
    Polygon rest;
    for (size_t i = 0; i < polygon.size(); ++i) {
        const Vec2 &a = polygon[i], &b = polygon[(i + 1) % polygon.size()];
        float from = glm::dot(a - point, inwards), to = glm::dot(b - point, inwards);
        if (from >= 0) rest.push_back(a);
        if ((from < 0) != (to < 0)) rest.push_back(LerpUnclamped(a, b, from / (from - to)));
    }
    return rest;
}

Polygons::Polygon Polygons::Rounded(const Polygon& polygon, float reach) {
    if (reach <= 0) return polygon;
    Polygon rounded;
    for (size_t i = 0; i < polygon.size(); ++i) {
        Vec2 here = polygon[i], back = polygon[(i + polygon.size() - 1) % polygon.size()] - here,
             on = polygon[(i + 1) % polygon.size()] - here;
        float way = std::min({reach, 0.45f * glm::length(back), 0.45f * glm::length(on)});
        if (way < 0.5f || glm::dot(glm::normalize(back), glm::normalize(on)) < -0.9f) {
            rounded.push_back(here);
            continue;
        }
        back = glm::normalize(back) * way, on = glm::normalize(on) * way;
        rounded.insert(rounded.end(), {here + back, here + (back + on) * 0.22f, here + on});
    }
    return rounded;
}
