#pragma once
#include "engine/core/math/Curve.h"
#include "engine/render/models/Piece.h"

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

    // A hole for a wheel, with a lip around it.
    struct Arch {
        Vec2 at{0, 0};
        float radius = 0, lip = 4, out = 2.5f, depth = 30;
        float flare = 0; // so far beyond the lip the body starts to swell towards it
        Surface color;
        std::optional<Surface> lipColor; // the body's

        FIELDS(at, radius, lip, out, depth, flare, color, lipColor)
    };
    std::vector<Arch> arches;

    // Windows all around, in the frames that the body leaves.
    struct Glazing {
        float frame = 5, sill = 0;
        std::vector<float> posts; // between the side windows, by Z
        float post = 5;           // how wide they are
        Surface color;            // of the posts
        float end = -10000;       // of the side windows, by Z
        bool front = true, rear = true, sides = true;
        float depth = 1.2f;
        float seal = 0; // so wide around the windows
        Surface sealColor;

        FIELDS(frame, sill, posts, post, color, end, front, rear, sides, depth, seal, sealColor)
    };
    std::vector<Glazing> glazing;
    std::vector<Carving> carvings;

    Skin Build() const;

    FIELDS_AFTER(Piece, side, widths, plan, round, steps, crown, bow, below, arches, glazing, carvings)

private:
    // One turn around the side's edge, from the flat side to the rim that runs across.
    struct Rim {
        std::vector<Vec3> points;
        Vec2 outwards;
        Vec2 leaving, arriving; // where the rims after and before it face; they differ at a sharp corner
    };
    std::vector<Vec2> Outline() const; // counter-clockwise
    float HalfWidth(Vec2 point) const;
    Vec3 SideNormal(Vec2 point) const;
    // Near a point inside a facet, whose edges may be creases.
    Vec3 SmoothSideNormal(Vec2 point, Vec2 inside) const;
    void AddSide(Skin& skin, const std::vector<Vec2>& outline) const;
    std::vector<Rim> Rims(const std::vector<Vec2>& outline) const;
    void AddRims(Skin& skin, const std::vector<Rim>& rims) const;
    void AddArches(Skin& skin) const;
    void AddFlare(Skin& skin, const Arch& arch) const;
    void AddEndCarving(Skin& skin, Carving carving) const;
    void AddGlass(Skin& skin, Carving::View view, const std::vector<Vec2>& area, float depth,
                  std::optional<float> wrapsTo = {}) const;
    void AddSideWindows(Skin& skin, const Glazing& windows) const;
    void AddWindow(Skin& skin, const Glazing& windows, Carving::View view) const;
};
