#pragma once
#include "engine/render/models/skin/Skin.h"

struct Hull;

// A hole for a wheel in the side of a hull, with a lip around it.
struct WheelArch {
    Vec2 at{0, 0};
    float radius = 0, lip = 4, out = 2.5f, depth = 30;
    float flare = 0; // so far beyond the lip the body starts to swell towards it
    Surface color;
    std::optional<Surface> lipColor; // the body's

    void CutInto(Skin& skin, const Hull& hull) const;
    // A wing that is swept around the wheel from sill to sill, and sinks into the body at its outer edge.
    void AddFlare(Skin& skin, const Hull& hull) const;

    FIELDS(at, radius, lip, out, depth, flare, color, lipColor)

private:
    struct Point {
        Vec3 place, normal;
    };
    // A cut through the flare, from inside the hole to inside the body.
    std::vector<Point> FlareAt(const Hull& hull, float share) const;
};
