#pragma once
#include "engine/render/Mesh.h"

// Lets the quads of a canvas fade out between two rectangles.
struct EdgeFade {
    Rect outer, inner;

    // Four corners a quad, clockwise from the lower left. Upright ones are cut where the fading begins and
    // ends.
    void Apply(std::vector<Vertex>& corners) const;
};
