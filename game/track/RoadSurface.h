#pragma once
#include "engine/core/math/Color.h"
#include "engine/scene/Object.h"
#include "engine/scene/assets/Asset.h"
#include "game/track/RoadType.h"
#include <map>

class Course;
class Material;
class MeshGrid;

// The road itself and the verges beside it, along the course above it: strips of colour, from the middle
// outwards and the same on both sides. Both are solid.
class RoadSurface : public Component {
public:
    struct Strip {
        float width = 0; // 0: what the others leave of the road
        Color color;
        std::optional<Color> other;                             // takes turns with the first one
        float length = 4;                                       // of each turn
        bool onlyInBends = false;                               // else it looks like the strip before
        float drop = 0;                                         // from its inner edge to its outer one
        RoadType::RoadTypes ground = RoadType::RoadTypes::NONE; // none: the track's own

        FIELDS(width, color, other, length, onlyInBends, drop, ground)
    };

    // Over the road, so far from its edge; none beyond the verge.
    std::optional<float> VergeHeight(float fromEdge) const;

    void OnCreated() override;

private:
    struct Row;
    using Grids = std::map<RoadType::RoadTypes, MeshGrid>; // by what wheels feel on them
    std::vector<Row> MakeRows() const;
    void AddStrips(const std::vector<Strip>& strips, size_t firstEdge, const Row& from, const Row& to,
                   Grids& grids) const;
    void Place(Grids& grids, const char* tag);

    Ref<Course> course;
    std::vector<Strip> road, verge;
    float spacing = 3;
    AssetPtr<Material> material;

    SCENE_FIELDS(road, verge, spacing, material)
};
