#pragma once
#include "engine/core/Random.h"
#include "engine/scene/Template.h"
#include "game/race/track/MeshGrid.h"

class Course;
class Terrain;

// Dresses a course with trees, houses, fences and the like, by a few rules. Earlier rules have the first
// choice of places; what finds none is left out.
class Scenery : public Component {
public:
    // Beside the road, or on the land around it.
    enum class Where { Road, Straights, Bends, Land };
    enum class Side { Both, Left, Right, Inner, Outer };
    enum class Facing { Road, Along, Any };

    struct Rule {
        std::vector<AssetPtr<Mesh>> pieces; // one of them is taken each time
        std::vector<Color> colors;          // of what is painted on them
        AssetPtr<Template> prop;            // comes along
        Where where = Where::Road;
        Side side = Side::Both;
        Facing facing = Facing::Any;
        float spacing = 20;
        Vec2 distance{5, 10}; // from the edge of the road
        Vec2 percent{0, 1};   // part of the way
        Vec2 size{1, 1};
        float disorder = 0.5f; // share of the spacing by which places differ from an even row
        float solid = 0;       // share of its width that stops a car

        FIELDS(pieces, colors, prop, where, side, facing, spacing, distance, percent, size, disorder, solid)
    };

    void OnCreated() override;

private:
    struct Spot {
        Vec3 position;
        float yaw;
    };
    void PlaceAlong(const Rule& rule);
    void PlaceOnLand(const Rule& rule);
    void Place(const Rule& rule, const Spot& spot);
    void MakeSolid(const Bounds& bounds, const Spot& spot, float size, float share);
    float FromRoad(const Vec3& place) const;
    bool HidesRoad(const Vec3& place, const Vec3& extents) const;
    bool Take(const Vec3& place, float radius);
    float Chance(float from, float to);
    template <class T> const T* Pick(const std::vector<T>& list);

    Ref<Course> course;
    Ref<Terrain> terrain;
    std::vector<Rule> rules;
    int seed = 1;
    AssetPtr<Material> material, glass;
    std::vector<Color> glassColors; // of windows: one for each house

    // While it is being built.
    SeededRandom chance{0};
    MeshGrid walls, panes;
    std::vector<Vec3> edges; // of the road: places and half its width there
    std::vector<Vec3> taken; // places and radii

    SCENE_FIELDS(course, terrain, rules, seed, material, glass, glassColors)
};
ENUM_NAMES(Scenery::Where, Road, Straights, Bends, Land)
ENUM_NAMES(Scenery::Side, Both, Left, Right, Inner, Outer)
ENUM_NAMES(Scenery::Facing, Road, Along, Any)
