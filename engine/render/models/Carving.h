#pragma once
#include "engine/core/Fields.h"
#include "engine/render/models/Surface.h"

// A place on a skin that gets another surface, pressed in or pulled out.
struct Carving {
    // Seen from there; measured along Z and Y, X and Y, or X and Z.
    enum class View { Side, Front, Rear, Top };

    View view = View::Side;
    std::vector<Vec2> area; // convex
    Vec3 circle{0, 0, 0};   // in place of an area: its centre and radius
    std::vector<Vec2> line; // in place of an area, as wide as this
    float width = 1.2f;
    float depth = 0;
    Surface color;
    bool isWallPainted = false; // the edge keeps the surface of what is around it

    float round = 0;  // of the area's corners
    float border = 0; // so wide around an area or a circle
    Surface borderColor;
    int count = 1; // of the same, a step apart
    Vec2 step{0, 0};

    bool isOpen = false; // where the skin ends, as wheel arches are at the bottom
    // It runs on round the corners, over all that lies further than this towards the viewer.
    std::optional<float> wrapsTo;

    std::vector<std::vector<Vec2>> Areas(float wider = 0) const;

    FIELDS(view, area, circle, line, width, depth, color, isWallPainted, round, border, borderColor, count,
           step)
};
ENUM_NAMES(Carving::View, Side, Front, Rear, Top)
