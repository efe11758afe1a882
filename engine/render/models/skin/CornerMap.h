#pragma once
#include "engine/core/math/Math.h"
#include <unordered_map>
#include <vector>

// The corners of a skin, each once: those that lie almost in one place count as the same.
class CornerMap {
public:
    static constexpr float Tolerance = 0.01f;
    // On the line, and not at its ends.
    static bool LiesBetween(const Vec3& point, const Vec3& a, const Vec3& b);

    int Add(const Vec3& corner);
    const Vec3& At(int corner) const { return corners[size_t(corner)]; }
    // The loop with all other corners that lie on its edges. Facets that meet share these; else the ground
    // would shine through between them.
    std::vector<int> Joined(const std::vector<int>& loop) const;

private:
    static constexpr float BoxSize = 12;
    using Box = glm::ivec3;

    static Box BoxOf(const Vec3& point) { return Box(glm::floor(point / BoxSize)); }
    static uint64_t Key(const Box& box);
    template <class Use> void Visit(const Vec3& a, const Vec3& b, Use&& use) const;
    void AddBetween(int from, int to, std::vector<int>& joined) const;

    std::vector<Vec3> corners;
    std::unordered_map<uint64_t, std::vector<int>> boxes; // by the box of space that they lie in
};
