#pragma once
#include "engine/render/Mesh.h"
#include <optional>

class Material;
class Properties;
class Texture;

// One thing to draw: a part of a mesh in one material. What it points to must live until the picture is done.
struct Draw {
    const Mesh* mesh = nullptr;
    Mesh::Part part;
    const Material* material = nullptr;
    Mat4 matrix{1}; // from the mesh to the world; to pixels on the screen itself

    // In place of the material's main texture. It is not repeated beyond its edges.
    const Texture* texture = nullptr;
    const Properties* overrides = nullptr;

    // Higher ones cover lower ones where surfaces don't hide each other by depth. There, those of one order
    // and material queue are drawn from far to near, and equally far ones as they were added.
    int order = 0;
    std::optional<Vec3> center; // where it counts as being; by default the matrix' own place
    Vec3 extents{0, 0, 0};      // how far it reaches from there: lamps beyond that are left out

    // Pixels of the target that it may touch.
    std::optional<Rect> clip;
    // How many masks lie around it: it shows only where all of them do.
    int masks = 0;
    // Begins a mask of this shape, or ends it; draws nothing else.
    enum class Masking { None, Begin, End } masking = Masking::None;
};
