#include "engine/render/models/skin/FacetMerger.h"
#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

FacetMerger::FacetMerger(std::vector<Skin::Facet> list) : facets(std::move(list)) {
    for (const Skin::Facet& facet : facets) {
        Loop& loop = loops.emplace_back();
        for (const Vec3& corner : facet.corners) loop.push_back(corners.Add(corner));
    }
    for (size_t i = 0; i < facets.size(); ++i) {
        loops[i] = corners.Joined(loops[i]);
        Own(i);
        auto& known = normals.emplace_back();
        if (!facets[i].normals.empty())
            for (int corner : loops[i]) known[corner] = facets[i].NormalAt(corners.At(corner));
    }
}

std::vector<Skin::Facet> FacetMerger::Run() {
    for (size_t i = 0; i < facets.size(); ++i)
        while (TakeNeighbour(i)) {
        }
    std::vector<Skin::Facet> merged;
    for (size_t i = 0; i < facets.size(); ++i) {
        Straighten(loops[i]);
        if (loops[i].size() < 3) continue;
        Skin::Facet& facet = merged.emplace_back(Skin::Facet{{}, facets[i].normal, facets[i].surface, {}});
        for (int corner : loops[i]) {
            facet.corners.push_back(corners.At(corner));
            if (!normals[i].empty()) facet.normals.push_back(normals[i].at(corner));
        }
    }
    return merged;
}

// One by one: of two corners that lie close together at a bend, each would go for the sake of the other.
void FacetMerger::Straighten(Loop& loop) const {
    for (size_t i = 0; i < loop.size();) {
        int before = loop[(i > 0 ? i : loop.size()) - 1], next = loop[(i + 1) % loop.size()];
        if (CornerMap::LiesBetween(corners.At(loop[i]), corners.At(before), corners.At(next)))
            loop.erase(loop.begin() + std::ptrdiff_t(i));
        else
            ++i;
    }
}

void FacetMerger::Own(size_t facet) {
    const Loop& loop = loops[facet];
    for (size_t i = 0; i < loop.size(); ++i) owners[EdgeKey(loop[i], loop[(i + 1) % loop.size()])] = facet;
}

bool FacetMerger::TakeNeighbour(size_t facet) {
    const Loop& loop = loops[facet];
    for (size_t i = 0; i < loop.size(); ++i) {
        int a = loop[i], b = loop[(i + 1) % loop.size()];
        // It runs along the same edge the other way.
        auto found = owners.find(EdgeKey(b, a));
        if (found == owners.end() || found->second == facet || !AreAlike(facet, found->second)) continue;
        size_t other = found->second;
        Loop united = Unite(loop, loops[other], a, b);
        if (united.size() < 3 || !IsFlatAndConvex(united, facets[facet].normal)) continue;
        loops[facet] = std::move(united);
        loops[other].clear();
        normals[facet].merge(normals[other]);
        Own(facet);
        return true;
    }
    return false;
}

bool FacetMerger::AreAlike(size_t a, size_t b) const {
    return !loops[b].empty() && facets[a].surface == facets[b].surface &&
           glm::dot(facets[a].normal, facets[b].normal) > 0.9995f && BendAlike(a, b);
}

// Round facets are joined only where they were one before: else their bends would be lost.
bool FacetMerger::BendAlike(size_t a, size_t b) const {
    if (normals[a].empty() || normals[b].empty()) return normals[a].empty() == normals[b].empty();
    return facets[a].normal == facets[b].normal;
}

// The way around both, which touch along the edge from a to b; empty when there are several.
FacetMerger::Loop FacetMerger::Unite(const Loop& one, const Loop& other, int a, int b) {
    auto startingAt = [](Loop loop, int first) {
        std::ranges::rotate(loop, std::ranges::find(loop, first));
        return loop;
    };
    Loop united = startingAt(one, b), rest = startingAt(other, a);
    united.insert(united.end(), rest.begin() + 1, rest.end() - 1);
    // Where they touch further along, it would lead there and back.
    for (size_t i = 0; i < united.size() && united.size() > 3; ++i) {
        if (united[i] != united[(i + 2) % united.size()]) continue;
        std::ranges::rotate(united, united.begin() + std::ptrdiff_t(i));
        united.erase(united.begin() + 1, united.begin() + 3);
        i = size_t(-1);
    }
    Loop sorted = united;
    std::ranges::sort(sorted);
    return std::ranges::adjacent_find(sorted) == sorted.end() ? united : Loop();
}

bool FacetMerger::IsFlatAndConvex(const Loop& loop, const Vec3& normal) const {
    for (size_t i = 0; i < loop.size(); ++i) {
        const Vec3 &a = corners.At(loop[i]), &b = corners.At(loop[(i + 1) % loop.size()]),
                   &c = corners.At(loop[(i + 2) % loop.size()]);
        if (glm::dot(glm::cross(Normalized(b - a), Normalized(c - b)), normal) < -0.002f) return false;
        if (std::abs(glm::dot(b - corners.At(loop[0]), normal)) > 0.5f) return false;
    }
    return true;
}
