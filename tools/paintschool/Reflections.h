#pragma once
#include "engine/core/math/Math.h"
#include <array>
#include <vector>

class Place;

// The light that reaches a car from all sides: as a mirror shows it, as metal flakes do, and as a matt face
// does.
class Reflections {
public:
    explicit Reflections(const Place& place);

    Vec3 Mirrored(const Vec3& way) const { return sharp.At(way); }
    Vec3 Glimmering(const Vec3& way) const { return blurred.At(way); }
    Vec3 Scattered(const Vec3& way) const { return soft.At(way); }

private:
    // All directions, folded into a square.
    struct Map {
        int side;
        std::vector<Vec3> cells;
        Vec3 At(const Vec3& way) const;
    };
    static Vec3 WayTo(int cell, int side);
    static Map Blurred(const Map& map, float sharpness);

    Map sharp, blurred, soft;
};
