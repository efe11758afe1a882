#include "engine/render/models/WheelArch.h"
#include "engine/render/models/Hull.h"
#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

void WheelArch::CutInto(Skin& skin, const Hull& hull) const {
    if (lip > 0 && flare == 0)
        skin.Carve({.circle = Vec3(at, radius + lip), .depth = -out, .color = lipColor.value_or(hull.color)});
    // A flare covers the corners of its hole.
    skin.Carve({.circle = Vec3(at, flare > 0 ? radius + 1 : radius),
                .depth = depth,
                .color = color,
                .isOpen = true});
}

std::vector<WheelArch::Point> WheelArch::FlareAt(const Hull& hull, float share) const {
    constexpr float Sunk = 16;
    float sill = std::ranges::min(hull.side, {}, &Vec2::y).y + std::max(1.0f, hull.round * 0.7f);
    float edge = radius + lip;
    float start = std::asin(std::clamp((sill - at.y) / edge, -1.0f, 1.0f));
    float angle = Lerp(start, Pi - start, share);
    Vec2 away(std::cos(angle), std::sin(angle)), foot = at + away * (edge + flare);
    float face = hull.HalfWidth({at.x, at.y + radius * 0.5f}) + out;
    float body = std::min(hull.HalfWidth(foot), face - 2);
    // Light runs from the lip into the flank as if they were one sheet.
    Vec3 flank = hull.SmoothSideNormal(foot, foot);
    float slope = glm::dot(Vec2(flank.z, flank.y), away) + (face - body) / flare * 0.4f;
    // It faces sideways, and away from the hub.
    auto point = [&](float fromHub, float x, Vec2 facing) {
        Vec2 place = at + away * fromHub;
        return Point{{x, std::max(place.y, sill), place.x},
                     Normalized({facing.x, away.y * facing.y, away.x * facing.y})};
    };
    return {point(radius, face - Sunk, {0, -1}), point(radius, face, {1, -0.2f}),
            point(edge, face, {1, 0.3f}), point(edge + flare, body - 0.5f, {flank.x, slope}),
            point(edge + flare * 1.1f, body - Sunk, {0.3f, 1})};
}

void WheelArch::AddFlare(Skin& skin, const Hull& hull) const {
    constexpr int Steps = 14;
    // A narrow flare is only the edge of its lip.
    Surface onLip = lipColor.value_or(hull.color), beyond = flare < lip ? onLip : hull.color;
    const Surface strips[] = {color, onLip, beyond, beyond};
    for (int step = 0; step < Steps; ++step) {
        auto a = FlareAt(hull, float(step) / Steps), b = FlareAt(hull, float(step + 1) / Steps);
        for (size_t i = 0; i < std::size(strips); ++i)
            skin.Add({a[i].place, b[i].place, b[i + 1].place, a[i + 1].place}, a[i].normal + a[i + 1].normal,
                     strips[i], {a[i].normal, b[i].normal, b[i + 1].normal, a[i + 1].normal});
        // Its back, which is seen across a low bonnet.
        skin.Add({a.front().place, b.front().place, b.back().place, a.back().place}, {-1, 0, 0}, hull.color);
    }
}
