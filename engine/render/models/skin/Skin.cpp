#include "engine/render/models/skin/Skin.h"
#include "engine/render/Mesh.h"
#include "engine/render/models/skin/CornerMap.h"
#include "engine/render/models/skin/FacetMerger.h"
#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <glm/matrix.hpp>
#include <glm/vec3.hpp>

// Points above it lie outside.
struct Skin::Plane {
    Vec3 normal;
    float distance;

    float Height(const Vec3& point) const { return glm::dot(point, normal) - distance; }
};

namespace {

constexpr float Tolerance = CornerMap::Tolerance;

bool ComesFirst(const Vec3& a, const Vec3& b) { return std::tie(a.x, a.y, a.z) < std::tie(b.x, b.y, b.z); }

// The same for both facets at an edge, whichever way they run along it.
Vec3 Crossing(const Vec3& a, const Vec3& b, const auto& plane) {
    if (ComesFirst(b, a)) return Crossing(b, a, plane);
    float from = plane.Height(a), to = plane.Height(b);
    return LerpUnclamped(a, b, from / (from - to));
}

// Leaves what lies below the plane and returns the rest.
std::vector<Vec3> CutOff(std::vector<Vec3>& corners, const auto& plane) {
    std::vector<Vec3> below, above;
    for (size_t i = 0; i < corners.size(); ++i) {
        const Vec3 &here = corners[i], &next = corners[(i + 1) % corners.size()];
        float height = plane.Height(here), nextHeight = plane.Height(next);
        if (height <= Tolerance) below.push_back(here);
        if (height >= -Tolerance) above.push_back(here);
        if ((height > Tolerance && nextHeight < -Tolerance) ||
            (height < -Tolerance && nextHeight > Tolerance)) {
            below.push_back(Crossing(here, next, plane));
            above.push_back(below.back());
        }
    }
    auto isFlat = [&](const std::vector<Vec3>& part, float side) {
        return std::ranges::none_of(part,
                                    [&](auto& corner) { return plane.Height(corner) * side > Tolerance; });
    };
    if (isFlat(below, -1)) below.clear();
    if (isFlat(above, 1)) above.clear();
    corners = std::move(below);
    return above;
}

Vec3 NormalOf(const std::vector<Vec3>& corners) {
    Vec3 normal(0);
    for (size_t i = 2; i < corners.size(); ++i)
        normal += glm::cross(corners[i - 1] - corners[0], corners[i] - corners[0]);
    return Normalized(normal);
}

struct Axes {
    Vec3 right, up, towards;
};
Axes AxesOf(Carving::View view) {
    switch (view) {
    case Carving::View::Front:
        return {Right, Up, Forward};
    case Carving::View::Rear:
        return {Right, Up, -Forward};
    case Carving::View::Top:
        return {Right, Forward, Up};
    default:
        return {Forward, Up, Right};
    }
}

}

// Blends by mean value coordinates: along an edge only its two ends count, so neighbours agree there.
Vec3 Skin::Facet::NormalAt(const Vec3& point) const {
    if (normals.empty()) return normal;
    Vec3 sum(0);
    for (size_t i = 0; i < corners.size(); ++i) {
        size_t next = (i + 1) % corners.size();
        Vec3 a = corners[i] - point, b = corners[next] - point;
        float toA = glm::length(a), toB = glm::length(b), apart = toA * toB + glm::dot(a, b);
        Vec3 between = normals[i] * toB + normals[next] * toA;
        if (apart <= 1e-5f * toA * toB + 1e-6f) return toA < Tolerance ? normals[i] : Normalized(between);
        sum += between * (glm::length(glm::cross(a, b)) / (apart * toA * toB));
    }
    return glm::length(sum) > 1e-6f ? glm::normalize(sum) : normal;
}

Skin::Facet Skin::Facet::Part(std::vector<Vec3> partCorners) const {
    Facet part{std::move(partCorners), normal, surface, {}};
    if (!normals.empty())
        for (const Vec3& corner : part.corners) part.normals.push_back(NormalAt(corner));
    return part;
}

void Skin::Add(std::vector<Vec3> corners, const Vec3& outwards, const Surface& surface,
               std::vector<Vec3> normals) {
    Vec3 normal = NormalOf(corners);
    if (normal == Vec3(0)) return;
    if (glm::dot(normal, outwards) < 0) {
        std::ranges::reverse(corners);
        std::ranges::reverse(normals);
        normal = -normal;
    }
    facets.push_back({std::move(corners), normal, surface, std::move(normals)});
}

void Skin::Add(const Skin& other, const Mat4& matrix) {
    Mat3 turn(matrix);
    bool isMirrored = glm::determinant(turn) < 0;
    for (Facet facet : other.facets) {
        for (Vec3& corner : facet.corners) corner = Vec3(matrix * Vec4(corner, 1));
        for (Vec3& normal : facet.normals) normal = Normalized(turn * normal);
        if (isMirrored) std::ranges::reverse(facet.corners), std::ranges::reverse(facet.normals);
        facet.normal = Normalized(turn * facet.normal);
        facets.push_back(std::move(facet));
    }
}

void Skin::AddMirrored(Skin half) {
    Add(half, Mat4(Vec4(-1, 0, 0, 0), Vec4(0, 1, 0, 0), Vec4(0, 0, 1, 0), Vec4(0, 0, 0, 1)));
}

void Skin::Carve(const Carving& carving) {
    if (carving.border > 0)
        for (auto& area : carving.Areas(carving.border))
            Carve({.view = carving.view, .color = carving.borderColor, .wrapsTo = carving.wrapsTo}, area);
    for (auto& area : carving.Areas()) Carve(carving, area);
}

std::vector<Skin::Plane> Skin::EdgesOf(const std::vector<Vec2>& area, Carving::View view) {
    Axes axes = AxesOf(view);
    Vec2 center(0);
    for (const Vec2& point : area) center += point / float(area.size());
    std::vector<Plane> edges;
    for (size_t i = 0; i < area.size(); ++i) {
        Vec2 along = area[(i + 1) % area.size()] - area[i],
             outwards = glm::normalize(Vec2(along.y, -along.x));
        if (glm::dot(outwards, area[i] - center) < 0) outwards = -outwards;
        edges.push_back({axes.right * outwards.x + axes.up * outwards.y, glm::dot(outwards, area[i])});
    }
    return edges;
}

Skin::Cut Skin::CutOut(const Facet& facet, const std::vector<Plane>& edges) {
    Cut cut{facet.corners, {}};
    for (const Plane& edge : edges) {
        auto rest = CutOff(cut.inside, edge);
        if (!rest.empty()) cut.around.push_back(std::move(rest));
        if (cut.inside.empty()) break;
    }
    return cut;
}

void Skin::Carve(const Carving& carving, const std::vector<Vec2>& area) {
    Vec3 towards = AxesOf(carving.view).towards;
    auto edges = EdgesOf(area, carving.view);
    // What lies flatter belongs to another side; below a car's sides it is still the side.
    float slant = carving.view == Carving::View::Side ? 0.15f : 0.35f;
    if (carving.wrapsTo) {
        slant = 0.02f;
        edges.push_back({-towards, -*carving.wrapsTo});
    }
    std::vector<Facet> carved, moved;
    for (Facet& facet : facets) {
        auto isBeyond = [&](const Plane& edge) {
            return std::ranges::all_of(facet.corners, [&](auto& corner) { return edge.Height(corner) > 0; });
        };
        if (glm::dot(facet.normal, towards) < slant || std::ranges::any_of(edges, isBeyond)) {
            carved.push_back(std::move(facet));
            continue;
        }
        Cut cut = CutOut(facet, edges);
        if (cut.inside.empty()) {
            carved.push_back(std::move(facet));
            continue;
        }
        for (auto& rest : cut.around) carved.push_back(facet.Part(std::move(rest)));
        moved.push_back(facet.Part(std::move(cut.inside)));
    }
    facets = std::move(carved);
    if (carving.depth != 0) AddWalls(carving, moved, edges, towards);
    for (Facet& facet : moved) {
        for (Vec3& corner : facet.corners) corner -= towards * carving.depth;
        facet.surface = carving.color;
        facets.push_back(std::move(facet));
    }
}

// Between what moves and what stays.
void Skin::AddWalls(const Carving& carving, const std::vector<Facet>& moved, const std::vector<Plane>& edges,
                    const Vec3& towards) {
    auto isRim = [&](const Vec3& a, const Vec3& b) {
        return std::ranges::any_of(edges, [&](const Plane& edge) {
            return std::abs(edge.Height(a)) < 2 * Tolerance && std::abs(edge.Height(b)) < 2 * Tolerance;
        });
    };
    auto isInner = [&](const Facet& own, const Vec3& middle) {
        if (std::abs(middle.x) < Tolerance) return true; // the other half moves too
        for (const Facet& facet : moved)
            for (size_t i = 0; i < facet.corners.size() && &facet != &own; ++i)
                if (CornerMap::LiesBetween(middle, facet.corners[i],
                                           facet.corners[(i + 1) % facet.corners.size()]))
                    return true;
        return false;
    };
    Vec3 move = towards * -carving.depth;
    for (const Facet& facet : moved) {
        Vec3 center(0);
        for (const Vec3& corner : facet.corners) center += corner / float(facet.corners.size());
        for (size_t i = 0; i < facet.corners.size(); ++i) {
            const Vec3 &a = facet.corners[i], &b = facet.corners[(i + 1) % facet.corners.size()];
            Vec3 middle = (a + b) * 0.5f;
            if (!isRim(a, b) && (carving.isOpen || isInner(facet, middle))) continue;
            Vec3 outwards = glm::cross(b - a, towards);
            if (glm::dot(outwards, middle - center) < 0) outwards = -outwards;
            Add({a, b, b + move, a + move}, carving.depth > 0 ? -outwards : outwards,
                carving.isWallPainted ? facet.surface : carving.color);
        }
    }
}

void Skin::Merge() { facets = FacetMerger(std::move(facets)).Run(); }

void Skin::AddTo(Mesh& mesh) const {
    CornerMap corners;
    std::vector<std::vector<int>> loops;
    int slots = 0;
    for (const Facet& facet : facets) {
        auto& loop = loops.emplace_back();
        for (const Vec3& corner : facet.corners) loop.push_back(corners.Add(corner));
        slots = std::max(slots, int(facet.surface.slot) + 1);
    }
    mesh.vertices.reserve(facets.size() * 6);
    for (int slot = 0; slot < slots; ++slot) {
        mesh.BeginPart();
        for (size_t i = 0; i < facets.size(); ++i)
            if (int(facets[i].surface.slot) == slot)
                AddFacet(mesh, facets[i], corners, corners.Joined(loops[i]));
    }
}

void Skin::AddFacet(Mesh& mesh, const Facet& facet, const CornerMap& corners, const std::vector<int>& loop) {
    if (loop.size() < 3) return;
    auto first = uint32_t(mesh.vertices.size()), count = uint32_t(loop.size());
    Vertex vertex{.uv = {(float(facet.surface.tone) + 0.5f) / Surface::ToneCount, 0.5f},
                  .uv1 = {float(facet.surface.finish), 0},
                  .color = facet.surface.color};
    Vec3 middle(0);
    for (int corner : loop) {
        vertex.position = corners.At(corner);
        vertex.normal = facet.NormalAt(vertex.position);
        middle += vertex.position / float(count);
        mesh.vertices.push_back(vertex);
    }
    if (count <= facet.corners.size()) {
        for (uint32_t i = 2; i < count; ++i) mesh.AddTriangle(first, first + i - 1, first + i);
        return;
    }
    // Around the middle, since some of the corners lie on one line.
    vertex.position = middle;
    vertex.normal = facet.NormalAt(middle);
    mesh.vertices.push_back(vertex);
    for (uint32_t i = 0; i < count; ++i) mesh.AddTriangle(first + count, first + i, first + (i + 1) % count);
}
