#pragma once
#include "engine/render/models/skin/CornerMap.h"
#include "engine/render/models/skin/Skin.h"
#include <map>

// Makes one of neighbours that lie in one plane and look alike.
class FacetMerger {
public:
    explicit FacetMerger(std::vector<Skin::Facet> facets);
    std::vector<Skin::Facet> Run();

private:
    using Loop = std::vector<int>; // corners around a facet; empty when another one has taken it

    static uint64_t EdgeKey(int from, int to) { return uint64_t(from) << 32 | uint32_t(to); }
    // Without the corners on its straight edges.
    void Straighten(Loop& loop) const;
    void Own(size_t facet);
    // False when none fits.
    bool TakeNeighbour(size_t facet);
    bool AreAlike(size_t a, size_t b) const;
    bool BendAlike(size_t a, size_t b) const;
    static Loop Unite(const Loop& one, const Loop& other, int a, int b);
    bool IsFlatAndConvex(const Loop& loop, const Vec3& normal) const;

    std::vector<Skin::Facet> facets;
    CornerMap corners;
    std::vector<Loop> loops;
    std::vector<std::map<int, Vec3>> normals;    // of round facets, by corner
    std::unordered_map<uint64_t, size_t> owners; // of each edge, in its direction
};
