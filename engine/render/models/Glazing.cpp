#include "engine/render/models/Glazing.h"
#include "engine/render/models/Hull.h"
#include "engine/render/models/skin/Polygons.h"
#include <glm/geometric.hpp>

using namespace Polygons;

// Flat windows read as glass by two stripes in which the sky is seen; round ones mirror it themselves.
static void AddGlass(Skin& skin, const Hull& hull, const Carving& pane) {
    const Polygon& area = pane.area;
    if (area.size() < 3) return;
    skin.Carve(pane);
    if (hull.isSmooth) return;
    const Surface light = *Surface::Parse("glass.light");
    Vec2 min = area[0], max = area[0];
    for (const Vec2& point : area) min = glm::min(min, point), max = glm::max(max, point);
    Vec2 size = max - min, slope = glm::normalize(Vec2(1, -0.6f)), start(min.x + size.x * 0.5f, min.y);
    for (auto [from, to] : {std::pair(0.0f, 0.3f), std::pair(0.42f, 0.52f)}) {
        Polygon stripe = Clip(area, slope, start + Vec2(from * size.y, 0));
        stripe = Clip(stripe, -slope, start + Vec2(to * size.y, 0));
        if (stripe.size() >= 3) skin.Carve({.view = pane.view, .area = stripe, .color = light});
    }
}

Carving Glazing::Pane(const Hull& hull, Carving::View view, Polygon area) const {
    return {.view = view,
            .area = std::move(area),
            .depth = hull.isSmooth ? 0 : depth,
            .color = *Surface::Parse("glass"),
            .round = hull.isSmooth ? 5.0f : 0};
}

void Glazing::AddSideWindows(Skin& skin, const Hull& hull) const {
    constexpr auto Side = Carving::View::Side;
    Polygon window = Clip(Inset(hull.Outline(), hull.round + frame), {0, 1}, {0, sill});
    window = Clip(window, {1, 0}, {end, 0});
    skin.Carve({.area = window,
                .color = color,
                .round = Pane(hull, Side, {}).round,
                .border = seal,
                .borderColor = sealColor});
    for (float place : posts) {
        AddGlass(skin, hull, Pane(hull, Side, Clip(window, {1, 0}, {place + post / 2, 0})));
        window = Clip(window, {-1, 0}, {place - post / 2, 0});
    }
    AddGlass(skin, hull, Pane(hull, Side, window));
}

void Glazing::AddWindow(Skin& skin, const Hull& hull, Carving::View view) const {
    float facing = view == Carving::View::Front ? 1.0f : -1.0f;
    Polygon outline = hull.Outline();
    // In the longest edge that looks that way.
    Vec2 low(0), high(0);
    for (size_t i = 0; i < outline.size(); ++i) {
        Vec2 a = outline[i], b = outline[(i + 1) % outline.size()], along = glm::normalize(b - a);
        bool isHidden = std::max(a.y, b.y) < sill + frame;
        if (isHidden || along.y * facing < 0.25f || glm::distance(a, b) < glm::distance(low, high)) continue;
        low = a, high = b;
    }
    if (low.y > high.y) std::swap(low, high);
    float bottom = std::max(low.y + frame, sill), top = high.y - frame * 0.7f;
    auto halfAt = [&](float height) {
        Vec2 place = LerpUnclamped(low, high, (height - low.y) / (high.y - low.y));
        return hull.HalfWidth(place) - hull.round - frame * 0.5f;
    };
    float wide = halfAt(bottom), narrow = halfAt(top);
    Carving pane = Pane(hull, view, {{-wide, bottom}, {wide, bottom}, {narrow, top}, {-narrow, top}});
    pane.border = seal, pane.borderColor = sealColor;
    // A flat rear window faces up more than back.
    if (hull.isSmooth) pane.wrapsTo = high.x * facing - hull.round;
    AddGlass(skin, hull, pane);
}
