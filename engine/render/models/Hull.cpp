#include "engine/render/models/Hull.h"
#include "engine/render/models/skin/Polygons.h"
#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

namespace {

using namespace Polygons;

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

// Runs from one stretch's slope into the next one's, unless they meet in a crease.
float SmoothSlopeAt(const Curve& curve, float place, float inside, float crease) {
    if (curve.Keys().empty()) return 0;
    Stretch stretch = StretchAt(curve, inside);
    float own = SlopeAt(curve, inside);
    auto towards = [&](float beyond) {
        if (beyond < curve.Keys().front().time || beyond > curve.EndTime()) return own;
        float other = SlopeAt(curve, beyond);
        return std::abs(other - own) > crease ? own : (own + other) / 2;
    };
    return Lerp(towards(stretch.from - 0.1f), towards(stretch.to + 0.1f),
                InverseLerp(stretch.from, stretch.to, place));
}

// Where an edge of an outline faces at its end, beside the next edge: the longer one counts more.
Vec2 FacingBeside(Vec2 edge, Vec2 neighbour) {
    bool isSharp = glm::dot(glm::normalize(edge), glm::normalize(neighbour)) < 0.6f;
    Vec2 along = isSharp ? edge : edge + neighbour;
    return glm::normalize(Vec2(along.y, -along.x));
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

Vec3 Hull::SmoothSideNormal(Vec2 point, Vec2 inside) const {
    constexpr float ShoulderCrease = 0.36f;
    float share = plan.Keys().empty() ? 1 : plan.At(point.x);
    return Normalized({1, -SmoothSlopeAt(widths, point.y, inside.y, ShoulderCrease) * share,
                       -SmoothSlopeAt(plan, point.x, inside.x, 1) * widths.At(point.y)});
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
            std::vector<Vec3> corners, normals;
            for (const Vec2& point : part) {
                center += point / float(part.size());
                corners.emplace_back(HalfWidth(point), point.y, point.x);
            }
            if (isSmooth)
                for (const Vec2& point : part) normals.push_back(SmoothSideNormal(point, center));
            size_t before = skin.facets.size();
            skin.Add(corners, Right, color, normals);
            if (skin.facets.size() > before) skin.facets.back().normal = SideNormal(center);
        };
        for (auto& key : widths.Keys()) {
            add(Clip(slice, {0, -1}, {0, key.time}));
            slice = Clip(slice, {0, 1}, {0, key.time});
        }
        add(slice);
    }
}

std::vector<Hull::Loop> Hull::Loops(const Polygon& outline) const {
    std::vector<Loop> loops;
    int count = round > 0 ? steps : 0;
    for (int step = 0; step <= count; ++step) {
        float angle = count ? Pi / 2 * float(step) / float(count) : Pi / 2;
        loops.push_back({Inset(outline, round * (1 - std::sin(angle))), round * (1 - std::cos(angle))});
    }
    return loops;
}

std::vector<float> Hull::Bends(Vec2 from, Vec2 to) const {
    std::vector<float> shares = {0};
    auto add = [&](const Curve& curve, float start, float end) {
        for (auto& key : curve.Keys())
            if (float share = (key.time - start) / (end - start);
                start != end && share > 0.001f && share < 0.999f)
                shares.push_back(share);
    };
    add(plan, from.x, to.x);
    add(widths, from.y, to.y);
    std::ranges::sort(shares);
    return shares;
}

std::vector<Hull::Rim> Hull::Rims(const Polygon& outline) const {
    std::vector<Loop> loops = Loops(outline);
    std::vector<Rim> rims;
    for (size_t i = 0; i < outline.size(); ++i) {
        size_t next = (i + 1) % outline.size(), before = (i + outline.size() - 1) % outline.size();
        Vec2 from = loops[0].outline[i], to = loops[0].outline[next];
        auto outwardsAt = [&](size_t a, size_t b) {
            Vec2 along = outline[b] - outline[a];
            return glm::normalize(Vec2(along.y, -along.x));
        };
        Vec2 edge = outwardsAt(i, next), corner = glm::normalize(edge + outwardsAt(before, i)),
             nextCorner = glm::normalize(edge + outwardsAt(next, (next + 1) % outline.size()));
        Vec2 along = outline[next] - outline[i], earlier = outline[i] - outline[before],
             later = outline[(next + 1) % outline.size()] - outline[next];
        for (float share : Bends(from, to)) {
            float width = HalfWidth(LerpUnclamped(from, to, share));
            Rim rim;
            for (const Loop& loop : loops) {
                Vec2 point = LerpUnclamped(loop.outline[i], loop.outline[next], share);
                rim.points.emplace_back(std::max(width - loop.inwards, 0.0f), point.y, point.x);
            }
            rim.outwards = glm::normalize(LerpUnclamped(corner, nextCorner, share));
            rim.leaving = glm::normalize(
                LerpUnclamped(FacingBeside(along, earlier), FacingBeside(along, later), share));
            rim.arriving = share == 0 ? FacingBeside(earlier, along) : rim.leaving;
            rims.push_back(rim);
        }
    }
    return rims;
}

void Hull::AddRims(Skin& skin, const std::vector<Rim>& rims) const {
    auto riseOf = [&](Vec2 out) { return (out.y > 0 ? crown * out.y * out.y : 0) + bow * out.x * out.x; };
    auto across = [&](const Rim& rim, float share) {
        Vec3 edge = rim.points.back();
        Vec2 out = rim.outwards * (riseOf(rim.outwards) * (1 - share * share));
        return Vec3(edge.x * share, edge.y + out.y, edge.z + out.x);
    };
    auto normalAcross = [&](const Rim& rim, Vec2 facing, float share) {
        float slope = 2 * riseOf(rim.outwards) * share / std::max(rim.points.back().x, 1.0f);
        return Normalized({slope, facing.y, facing.x});
    };
    auto normalAround = [&](const Rim& rim, Vec2 facing, size_t step) {
        Vec2 place(rim.points[0].z, rim.points[0].y);
        float angle = Pi / 2 * float(step) / float(rim.points.size() - 1);
        return Normalized(SmoothSideNormal(place, place - facing * 0.2f) * std::cos(angle) +
                          normalAcross(rim, facing, 1) * std::sin(angle));
    };
    for (size_t i = 0; i < rims.size(); ++i) {
        const Rim &a = rims[i], &b = rims[(i + 1) % rims.size()];
        Vec3 outwards(0, a.outwards.y + b.outwards.y, a.outwards.x + b.outwards.x);
        auto normals = [&](auto normalAt, auto from, auto to) {
            if (!isSmooth) return std::vector<Vec3>();
            return std::vector<Vec3>{normalAt(a, a.leaving, from), normalAt(b, b.arriving, from),
                                     normalAt(b, b.arriving, to), normalAt(a, a.leaving, to)};
        };
        for (size_t step = 1; step < a.points.size(); ++step)
            skin.Add({a.points[step - 1], b.points[step - 1], b.points[step], a.points[step]},
                     outwards + Right, color, normals(normalAround, step - 1, step));
        int strips = crown == 0 && bow == 0 ? 1 : isSmooth ? 3 : 2;
        for (int strip = strips; strip > 0; --strip) {
            float outer = float(strip) / float(strips), inner = float(strip - 1) / float(strips);
            skin.Add({across(a, outer), across(b, outer), across(b, inner), across(a, inner)}, outwards,
                     color, normals(normalAcross, outer, inner));
        }
    }
}

// On a round body a lamp or a grille would tear where the front turns into the side.
void Hull::AddEndCarving(Skin& skin, Carving carving) const {
    using enum Carving::View;
    if (isSmooth && !arches.empty() && carving.view != Top) {
        auto [rear, front] = std::ranges::minmax(arches, {}, [](const WheelArch& arch) { return arch.at.x; });
        carving.wrapsTo = carving.view == Front ? front.at.x : -rear.at.x;
    }
    skin.Carve(carving);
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
    for (const Carving& carving : carvings)
        if (carving.view != Carving::View::Side) AddEndCarving(skin, carving);
    Skin inside; // of a wing that stands beside the body: only its outer side has arches and the like
    if (isPair) {
        inside = skin;
        inside.Merge();
    }
    for (const WheelArch& arch : arches) arch.CutInto(skin, *this);
    for (const Glazing& windows : glazing)
        if (windows.sides) windows.AddSideWindows(skin, *this);
    for (const Carving& carving : carvings)
        if (carving.view == Carving::View::Side) skin.Carve(carving);
    skin.Merge();
    for (const WheelArch& arch : arches)
        if (arch.flare > 0) arch.AddFlare(skin, *this);
    skin.AddMirrored(isPair ? inside : skin);
    for (const Glazing& windows : glazing) {
        if (windows.front) windows.AddWindow(skin, *this, Carving::View::Front);
        if (windows.rear) windows.AddWindow(skin, *this, Carving::View::Rear);
    }
    return skin;
}
