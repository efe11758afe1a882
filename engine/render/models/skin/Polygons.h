#pragma once
#include "engine/core/math/Math.h"
#include <vector>

// Flat outlines.
namespace Polygons {

using Polygon = std::vector<Vec2>;

// Below zero when it runs clockwise.
float Area(const Polygon& polygon);
// Moves all edges inwards; it runs counter-clockwise.
Polygon Inset(const Polygon& polygon, float distance);
// Leaves what lies on that side of the line.
Polygon Clip(const Polygon& polygon, Vec2 inwards, Vec2 point);
// Each sharp corner becomes a bend that starts so far before it.
Polygon Rounded(const Polygon& polygon, float reach);

}
