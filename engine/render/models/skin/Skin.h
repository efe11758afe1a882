#pragma once
#include "engine/render/models/Carving.h"

class CornerMap;
class Mesh;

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
    // Adds a half at the other side of X = 0.
    void AddMirrored(Skin half);
    void Carve(const Carving& carving);
    // Makes one of neighbours that lie in one plane and look alike.
    void Merge();

    // A part of the mesh for each slot, up to the last one in use.
    void AddTo(Mesh& mesh) const;

private:
    struct Plane;
    // What is carved out of a facet, and what is left of it around that.
    struct Cut {
        std::vector<Vec3> inside;
        std::vector<std::vector<Vec3>> around;
    };
    // Planes through the sides of a drawn area, facing outwards.
    static std::vector<Plane> EdgesOf(const std::vector<Vec2>& area, Carving::View view);
    static Cut CutOut(const Facet& facet, const std::vector<Plane>& edges);
    void Carve(const Carving& carving, const std::vector<Vec2>& area);
    void AddWalls(const Carving& carving, const std::vector<Facet>& moved, const std::vector<Plane>& edges,
                  const Vec3& towards);
    static void AddFacet(Mesh& mesh, const Facet& facet, const CornerMap& corners,
                         const std::vector<int>& loop);
};
