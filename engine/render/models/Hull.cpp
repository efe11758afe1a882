#include "engine/render/models/Hull.h"
#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

namespace {

using Polygon = std::vector<Vec2>;

// Moves all edges inwards; it runs counter-clockwise.
Polygon Inset(const Polygon& polygon, float distance) {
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

float Area(const Polygon& polygon) {
    float area = 0;
    for (size_t i = 0; i < polygon.size(); ++i) {
        const Vec2 &a = polygon[i], &b = polygon[(i + 1) % polygon.size()];
        area += (a.x * b.y - b.x * a.y) / 2;
    }
    return area;
}

// Leaves what lies on that side of the line.
Polygon Clip(const Polygon& polygon, Vec2 inwards, Vec2 point) {
    Polygon rest;
    for (size_t i = 0; i < polygon.size(); ++i) {
        const Vec2 &a = polygon[i], &b = polygon[(i + 1) % polygon.size()];
        float from = glm::dot(a - point, inwards), to = glm::dot(b - point, inwards);
        if (from >= 0) rest.push_back(a);
        if ((from < 0) != (to < 0)) rest.push_back(LerpUnclamped(a, b, from / (from - to)));
    }
    return rest;
}

// The stretch of a curve between two keys in which a place lies.
struct Stretch {
    float from, to;
    float Middle() const { return (from + to) / 2; }
};
Stretch StretchAt(const Curve& curve, float place) {
    Stretch stretch{place - 1, place + 1};
    for (auto& key : curve.Keys()) {
        if (key.time <= place) stretch.from = key.time;
        if (key.time > place) {
            stretch.to = key.time;
            break;
        }
    }
    return stretch;
}
float SlopeAt(const Curve& curve, float place) {
    float middle = StretchAt(curve, place).Middle();
    return (curve.At(middle + 0.1f) - curve.At(middle - 0.1f)) / 0.2f;
}

}

float Hull::HalfWidth(Vec2 point) const {
    return widths.At(point.y) * (plan.Keys().empty() ? 1 : plan.At(point.x));
}

// The same all over a stretch between two keys, so that it looks flat.
Vec3 Hull::SideNormal(Vec2 point) const {
    float height = StretchAt(widths, point.y).Middle();
    Vec2 place(plan.Keys().empty() ? point.x : StretchAt(plan, point.x).Middle(), height);
    float share = plan.Keys().empty() ? 1 : plan.At(place.x);
    float bend = plan.Keys().empty() ? 0 : SlopeAt(plan, point.x) * widths.At(height);
    return Normalized({1, -SlopeAt(widths, point.y) * share, -bend});
}

void Hull::AddSide(Skin& skin, const Polygon& outline) const {
    std::vector<float> places;
    for (const Vec2& point : outline) places.push_back(point.x);
    for (auto& key : plan.Keys()) places.push_back(key.time);
    std::ranges::sort(places);
    for (size_t i = 1; i < places.size(); ++i) {
        float from = places[i - 1], to = places[i];
        if (to - from < 0.01f) continue;
        Polygon slice = Clip(Clip(outline, {1, 0}, {from, 0}), {-1, 0}, {to, 0});
        if (slice.size() < 3) continue;
        auto add = [&](const Polygon& part) {
            if (part.size() < 3) return;
            Vec2 center(0);
            std::vector<Vec3> corners;
            for (const Vec2& point : part) {
                center += point / float(part.size());
                corners.emplace_back(HalfWidth(point), point.y, point.x);
            }
            size_t before = skin.facets.size();
            skin.Add(corners, Right, color);
            if (skin.facets.size() > before) skin.facets.back().normal = SideNormal(center);
        };
        for (auto& key : widths.Keys()) {
            add(Clip(slice, {0, -1}, {0, key.time}));
            slice = Clip(slice, {0, 1}, {0, key.time});
        }
        add(slice);
    }
}

std::vector<Hull::Rim> Hull::Rims(const Polygon& outline) const {
    std::vector<Polygon> loops;
    std::vector<float> inwards;
    int count = round > 0 ? steps : 0;
    for (int step = 0; step <= count; ++step) {
        float angle = count ? Pi / 2 * float(step) / float(count) : Pi / 2;
        loops.push_back(Inset(outline, round * (1 - std::sin(angle))));
        inwards.push_back(round * (1 - std::cos(angle)));
    }
    std::vector<Rim> rims;
    for (size_t i = 0; i < outline.size(); ++i) {
        size_t next = (i + 1) % outline.size(), before = (i + outline.size() - 1) % outline.size();
        Vec2 from = loops[0][i], to = loops[0][next];
        // Where the side bends, the rim bends too.
        std::vector<float> shares = {0};
        auto part = [&](const Curve& curve, float a, float b) {
            for (auto& key : curve.Keys())
                if (float share = (key.time - a) / (b - a); a != b && share > 0.001f && share < 0.999f)
                    shares.push_back(share);
        };
        part(plan, from.x, to.x);
        part(widths, from.y, to.y);
        std::ranges::sort(shares);
        auto outwardsAt = [&](size_t a, size_t b) {
            Vec2 along = outline[b] - outline[a];
            return glm::normalize(Vec2(along.y, -along.x));
        };
        Vec2 edge = outwardsAt(i, next), corner = glm::normalize(edge + outwardsAt(before, i)),
             nextCorner = glm::normalize(edge + outwardsAt(next, (next + 1) % outline.size()));
        for (float share : shares) {
            float width = HalfWidth(LerpUnclamped(from, to, share));
            Rim rim;
            for (size_t loop = 0; loop < loops.size(); ++loop) {
                Vec2 point = LerpUnclamped(loops[loop][i], loops[loop][next], share);
                rim.points.emplace_back(std::max(width - inwards[loop], 0.0f), point.y, point.x);
            }
            rim.outwards = glm::normalize(LerpUnclamped(corner, nextCorner, share));
            rims.push_back(rim);
        }
    }
    return rims;
}

void Hull::AddRims(Skin& skin, const std::vector<Rim>& rims) const {
    auto across = [&](const Rim& rim, float share) {
        Vec3 edge = rim.points.back();
        Vec2 out = rim.outwards;
        float rise = (out.y > 0 ? crown * out.y * out.y : 0) + bow * out.x * out.x;
        out *= rise * (1 - share * share);
        return Vec3(edge.x * share, edge.y + out.y, edge.z + out.x);
    };
    bool isBent = crown != 0 || bow != 0;
    for (size_t i = 0; i < rims.size(); ++i) {
        const Rim &a = rims[i], &b = rims[(i + 1) % rims.size()];
        Vec3 outwards(0, a.outwards.y + b.outwards.y, a.outwards.x + b.outwards.x);
        for (size_t step = 1; step < a.points.size(); ++step)
            skin.Add({a.points[step - 1], b.points[step - 1], b.points[step], a.points[step]},
                     outwards + Right, color);
        for (float share : {1.0f, 0.5f}) {
            if (share < 1 && !isBent) continue;
            float inner = isBent ? share - 0.5f : 0;
            skin.Add({across(a, share), across(b, share), across(b, inner), across(a, inner)}, outwards,
                     color);
        }
    }
}

void Hull::AddArches(Skin& skin) const {
    for (const Arch& arch : arches) {
        Carving lip{.circle = Vec3(arch.at, arch.radius + arch.lip),
                    .depth = -arch.out,
                    .color = arch.lipColor.value_or(color)};
        if (arch.lip > 0) skin.Carve(lip);
        skin.Carve(
            {.circle = Vec3(arch.at, arch.radius), .depth = arch.depth, .color = arch.color, .isOpen = true});
    }
}

static void AddGlass(Skin& skin, Carving::View view, const Polygon& area, float depth) {
    const Surface glass = *Surface::Parse("glass"), light = *Surface::Parse("glass.light");
    if (area.size() < 3) return;
    skin.Carve({.view = view, .area = area, .depth = depth, .color = glass});
    // Two stripes in which the sky is seen: by them it reads as glass.
    Vec2 min = area[0], max = area[0];
    for (const Vec2& point : area) min = glm::min(min, point), max = glm::max(max, point);
    Vec2 size = max - min, slope = glm::normalize(Vec2(1, -0.6f)), start(min.x + size.x * 0.5f, min.y);
    for (auto [from, to] : {std::pair(0.0f, 0.3f), std::pair(0.42f, 0.52f)}) {
        Polygon stripe = Clip(area, slope, start + Vec2(from * size.y, 0));
        stripe = Clip(stripe, -slope, start + Vec2(to * size.y, 0));
        if (stripe.size() >= 3) skin.Carve({.view = view, .area = stripe, .color = light});
    }
}

void Hull::AddSideWindows(Skin& skin, const Glazing& windows) const {
    Polygon window = Clip(Inset(Outline(), round + windows.frame), {0, 1}, {0, windows.sill});
    window = Clip(window, {1, 0}, {windows.end, 0});
    skin.Carve({.area = window, .color = windows.color});
    for (float post : windows.posts) {
        AddGlass(skin, Carving::View::Side, Clip(window, {1, 0}, {post + windows.post / 2, 0}),
                 windows.depth);
        window = Clip(window, {-1, 0}, {post - windows.post / 2, 0});
    }
    AddGlass(skin, Carving::View::Side, window, windows.depth);
}

void Hull::AddWindow(Skin& skin, const Glazing& windows, Carving::View view) const {
    float facing = view == Carving::View::Front ? 1.0f : -1.0f;
    Polygon outline = Outline();
    // In the longest edge that looks that way.
    Vec2 low(0), high(0);
    for (size_t i = 0; i < outline.size(); ++i) {
        Vec2 a = outline[i], b = outline[(i + 1) % outline.size()], along = glm::normalize(b - a);
        bool isHidden = std::max(a.y, b.y) < windows.sill + windows.frame;
        if (isHidden || along.y * facing < 0.25f || glm::distance(a, b) < glm::distance(low, high)) continue;
        low = a, high = b;
    }
    if (low.y > high.y) std::swap(low, high);
    float bottom = std::max(low.y + windows.frame, windows.sill), top = high.y - windows.frame * 0.7f;
    auto halfAt = [&](float height) {
        Vec2 place = LerpUnclamped(low, high, (height - low.y) / (high.y - low.y));
        return HalfWidth(place) - round - windows.frame * 0.5f;
    };
    float wide = halfAt(bottom), narrow = halfAt(top);
    AddGlass(skin, view, {{-wide, bottom}, {wide, bottom}, {narrow, top}, {-narrow, top}}, windows.depth);
}

Polygon Hull::Outline() const {
    Polygon outline = side;
    if (Area(outline) < 0) std::ranges::reverse(outline);
    auto isSame = [](Vec2 a, Vec2 b) { return glm::distance(a, b) < 0.01f; };
    outline.erase(std::ranges::unique(outline, isSame).begin(), outline.end());
    if (outline.size() < 3 || widths.Keys().empty()) throw Error("a hull needs a side and widths");
    return outline;
}

Skin Hull::Build() const {
    Skin skin;
    Polygon outline = Outline();
    AddSide(skin, Inset(outline, round));
    AddRims(skin, Rims(outline));
    for (Skin::Facet& facet : skin.facets)
        if (below && facet.normal.y < -0.7f) facet.surface = *below;
    // From the front and the back one would look into the arches.
    auto carve = [&](bool isSide) {
        for (const Carving& carving : carvings)
            if ((carving.view == Carving::View::Side) == isSide) skin.Carve(carving);
    };
    carve(false);
    AddArches(skin);
    for (const Glazing& windows : glazing)
        if (windows.sides) AddSideWindows(skin, windows);
    carve(true);
    skin.Merge();
    skin.Mirror();
    for (const Glazing& windows : glazing) {
        if (windows.front) AddWindow(skin, windows, Carving::View::Front);
        if (windows.rear) AddWindow(skin, windows, Carving::View::Rear);
    }
    return skin;
}
