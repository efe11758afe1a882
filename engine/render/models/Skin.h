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

// The outside of a model: flat pieces, from which meshes are made.
class Skin {
public:
    // Its corners run clockwise, seen from outside.
    struct Facet {
        std::vector<Vec3> corners;
        Vec3 normal{0, 0, 0};
        Surface surface;
        std::vector<Vec3> normals; // at its corners, where it is part of something round

        Vec3 NormalAt(const Vec3& point) const;
        Facet Part(std::vector<Vec3> partCorners) const;
    };

    std::vector<Facet> facets;

    // The side that faces this way is the outside.
    void Add(std::vector<Vec3> corners, const Vec3& outwards, const Surface& surface,
             std::vector<Vec3> normals = {});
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
