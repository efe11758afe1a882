#pragma once
#include "engine/core/Fields.h"
#include "engine/render/models/Surface.h"

class CornerMap;
class Mesh;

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

    bool isOpen = false; // where the skin ends, as wheel arches are at the bottom

    std::vector<std::vector<Vec2>> Areas() const;

    FIELDS(view, area, circle, line, width, depth, color, isWallPainted)
};
ENUM_NAMES(Carving::View, Side, Front, Rear, Top)

// The outside of a model: flat pieces, from which meshes are made.
class Skin {
public:
    // Its corners run clockwise, seen from outside.
    struct Facet {
        std::vector<Vec3> corners;
        Vec3 normal{0, 0, 0};
        Surface surface;
    };

    std::vector<Facet> facets;

    // The side that faces this way is the outside.
    void Add(std::vector<Vec3> corners, const Vec3& outwards, const Surface& surface);
    void Add(const Skin& other, const Mat4& matrix = Mat4(1));
    // Adds the same at the other side of X = 0.
    void Mirror();
    void Carve(const Carving& carving);
    // Makes one of neighbours that lie in one plane and look alike.
    void Merge();

    // A part of the mesh for each slot, up to the last one in use.
    void AddTo(Mesh& mesh) const;

private:
    struct Plane;
    void Carve(const Carving& carving, const std::vector<Vec2>& area);
    void AddWalls(const Carving& carving, const std::vector<Facet>& moved, const std::vector<Plane>& edges,
                  const Vec3& towards);
    static void AddFacet(Mesh& mesh, const Facet& facet, const CornerMap& corners,
                         const std::vector<int>& loop);
};
