#pragma once
#include "engine/core/math/Curve.h"
#include "engine/scene/Object.h"
#include "engine/scene/assets/Asset.h"

class Course;
class Material;

// The land around the course above it: it lies just below the road and rises to hills farther off. It is
// solid.
class Terrain : public Component {
public:
    static constexpr int CallbackOrder = -10; // scenery stands on it

    float HeightAt(Vec2 place) const;

    void OnCreated() override;

private:
    float NaturalHeight(Vec2 place, float fromRoad) const;
    void MakeHeights();
    void MakeFaces();

    Ref<Course> course;
    float cellSize = 8, margin = 110; // of land beyond the road
    float sink = 0.6f;                // below the road
    float verge = 4;                  // beside the road it lies as low
    float slope = 30;                 // from there on to its natural height
    float hills = 0, hillSize = 60;   // height, and from one to the next
    float rise = 0;                   // how much higher it gets at the far edge
    Gradient colors;                  // blend into each other in patches
    float patchSize = 40;
    float grain = 0.03f; // by how much the light of single faces differs
    int seed = 1;
    AssetPtr<Material> material;

    Vec2 corner{0, 0};
    int columns = 0, rows = 0;
    std::vector<float> heights;

    SCENE_FIELDS(cellSize, margin, sink, verge, slope, hills, hillSize, rise, colors, patchSize, grain, seed,
                 material)
};
