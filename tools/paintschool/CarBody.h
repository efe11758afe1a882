#pragma once
#include "engine/core/math/Math.h"
#include <array>
#include <string>
#include <vector>

class Chance;

// A car's triangles in metres, with the ground at 0. Colours are linear light.
struct CarBody {
    enum class Stuff { Paint, Gloss, Matt, Metal, Lamp, Glass };
    struct Corner {
        Vec3 place, outwards;
    };
    struct Facet {
        std::array<uint32_t, 3> corners;
        Stuff stuff;
        Vec3 color; // of paint: how much darker than the rest
    };

    std::vector<Corner> corners;
    std::vector<Facet> facets;

    // As the game shows it.
    static CarBody Load(const std::string& type);
    // Real cars are longer, lower, rounder and otherwise trimmed than the game's.
    CarBody Varied(Chance& chance) const;
};

Vec3 ToLight(const Vec3& color);
