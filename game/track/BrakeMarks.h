#pragma once
#include "engine/core/math/Color.h"
#include "engine/scene/Object.h"
#include "engine/scene/assets/Asset.h"

class Course;
class Material;

// Bars painted across the road ahead of each sharp bend, for the way that is driven: who lets go as they pass
// under the car is in time.
class BrakeMarks : public Component {
public:
    void OnCreated() override;

private:
    void Paint(float middle, double unit);

    float distance = 31, monsterDistance = 48; // from their middle to the bend; trucks slow down late
    float width = 1.2f;                        // of each bar, and between them
    float margin = 1.5f, height = 0.048f;      // from the edges of the road, and over it
    Color color, ground;                       // of the bars, and of what they are painted on
    AssetPtr<Material> material;

    Ref<Course> course;

    SCENE_FIELDS(distance, monsterDistance, width, margin, height, color, ground, material)
};
