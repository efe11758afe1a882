#pragma once
#include "engine/core/math/Curve.h"
#include "engine/render/models/Glazing.h"
#include "engine/render/models/Piece.h"
#include "engine/render/models/WheelArch.h"

// A body that is drawn from the side, as wide as the widths say for each height and the plan for each place
// along it: the lower half of a car, its cabin, a bumper, a spoiler.
struct Hull : Piece {
    std::vector<Vec2> side;       // along Z and Y; every upright line crosses it only twice
    Curve widths;                 // half the width by height
    Curve plan;                   // a share of that, by Z
    float round = 0;              // radius of the edges around the side
    int steps = 2;                // of that rounding
    float crown = 0;              // how far the middle rises over the edges
    float bow = 0;                // how far it stands out at the front and the back
    std::optional<Surface> below; // of what faces the ground

    std::vector<WheelArch> arches;

    std::vector<Glazing> glazing;
    std::vector<Carving> carvings;

    Skin Build() const;
    std::vector<Vec2> Outline() const; // counter-clockwise
    float HalfWidth(Vec2 point) const;
    // Near a point inside a facet, whose edges may be creases.
    Vec3 SmoothSideNormal(Vec2 point, Vec2 inside) const;

    FIELDS_AFTER(Piece, side, widths, plan, round, steps, crown, bow, below, arches, glazing, carvings)

private:
    // The side's outline at one height of its rounded edge.
    struct Loop {
        std::vector<Vec2> outline;
        float inwards; // from the widest place
    };
    // One turn around the side's edge, from the flat side to the rim that runs across.
    struct Rim {
        std::vector<Vec3> points;
        Vec2 outwards;
        Vec2 leaving, arriving; // where the rims after and before it face; they differ at a sharp corner
    };
    Vec3 SideNormal(Vec2 point) const;
    void AddSide(Skin& skin, const std::vector<Vec2>& outline) const;
    std::vector<Loop> Loops(const std::vector<Vec2>& outline) const;
    // Where the side bends between two points, the rim bends too: shares of the way, the start included.
    std::vector<float> Bends(Vec2 from, Vec2 to) const;
    std::vector<Rim> Rims(const std::vector<Vec2>& outline) const;
    void AddRims(Skin& skin, const std::vector<Rim>& rims) const;
    void AddEndCarving(Skin& skin, Carving carving) const;
};
