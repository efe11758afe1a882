#pragma once
#include "engine/render/Mesh.h"
#include "engine/splines/Spline.h"

// Lays a road along a spline: an outline drawn from left to right, carried along the way. It is solid, and a
// mesh renderer on the same object shows it. Textures run once across it, and along it as often as they fit.
class SplineRoad : public Component {
public:
    void Rebuild();
    // In the object's own space.
    const AssetPtr<Mesh>& GetMesh() const { return mesh; }

    void OnCreated() override;

private:
    void AddRow(const SplineSample& place, float v);

    Ref<Spline> spline;
    std::vector<Vec2> outline{{-5, 0}, {5, 0}};
    float spacing = 2;        // between rows
    float textureLength = 10; // along the way
    AssetPtr<Mesh> mesh;

    SCENE_FIELDS(spline, outline, spacing, textureLength)
};
