#pragma once
#include "engine/splines/Spline.h"

// Lays a road along a spline: an outline drawn from left to right, carried along the way. What it lays is
// solid.
class SplineRoad : public Component {
public:
    struct Geometry {
        std::vector<Vec3> positions, normals; // in the object's own space
        std::vector<Vec2> uvs;                // across the outline, along the way
        std::vector<int> indices;
    };

    void Rebuild();
    const Geometry& GetGeometry() const { return geometry; }

    void OnCreated() override;

private:
    void AddRow(const SplineSample& place, float v);

    Ref<Spline> spline;
    std::vector<Vec2> outline{{-5, 0}, {5, 0}};
    float spacing = 2;        // between rows
    float textureLength = 10; // along the way
    Geometry geometry;

    SCENE_FIELDS(spline, outline, spacing, textureLength)
};
