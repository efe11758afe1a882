#pragma once
#include "engine/core/math/Color.h"
#include "engine/scene/Object.h"
#include "engine/scene/assets/Asset.h"

class Course;
class Material;

// Low walls on both sides of the road, all the way round: no car gets behind them. They are striped in and
// around sharp bends.
class Barrier : public Component {
public:
    void OnCreated() override;

private:
    bool IsNearBend(double percent) const;

    Ref<Course> course;
    float distance = 5; // from the edge of the road
    float lead = 24;    // of the stripes before and behind a bend
    float height = 1, thickness = 0.7f;
    float friction = 0.2f;              // a rough wall spins cars round
    float length = 6;                   // of each piece
    std::vector<Color> colors, stripes; // of the pieces in turn: on straights, and near bends
    AssetPtr<Material> material;

    SCENE_FIELDS(course, distance, lead, height, thickness, friction, length, colors, stripes, material)
};
