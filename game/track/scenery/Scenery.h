#pragma once
#include "engine/core/math/Random.h"
#include "game/track/MeshGrid.h"
#include "game/track/scenery/Plots.h"
#include "game/track/scenery/SceneryRule.h"

class RoadSurface;
class Terrain;

// Dresses the course above it with trees, houses, people and props, by a few rules and the same way each
// time. Earlier rules have the first choice of places; what finds none is left out. All of it stands outside
// the walls or is loose, so nothing is solid.
class Scenery : public Component {
public:
    void OnCreated() override;

private:
    struct Glazing {
        AssetPtr<Material> material;
        std::vector<Color> colors{Color()}; // of windows, each by chance

        FIELDS(material, colors)
    };
    // What a rule is about to put somewhere.
    struct Thing {
        AssetPtr<Mesh> piece;
        float size;
        Bounds box; // at that size
    };

    void PlaceAlong(const SceneryRule& rule);
    bool Suits(const SceneryRule& rule, double percent, float side) const;
    void PlaceBeside(const SceneryRule& rule, double percent, float side);
    void PlaceOnRoad(const SceneryRule& rule, double percent);
    void PlaceOnLand(const SceneryRule& rule);
    bool IsWanted(const SceneryRule& rule, const Vec3& place) const;
    void PlaceIfFree(const SceneryRule& rule, const Thing& thing, Pose pose);
    void Place(const SceneryRule& rule, const Thing& thing, const Pose& pose);
    void Fill(const SceneryFilling& filling, const Mat4& place);
    void AddPiece(const AssetPtr<Mesh>& piece, const SceneryChoice& choice, const Mat4& place);

    const Glazing& Glass() const;
    Thing Choose(const SceneryRule& rule);
    float Chance(Vec2 range);
    template <class T> const T* Pick(const std::vector<T>& list);

    Ref<Terrain> terrain;
    Ref<RoadSurface> surface;
    std::vector<SceneryRule> rules;
    int seed = 1;
    AssetPtr<Material> material;
    Glazing byDay, byNight;

    // While it is being built.
    const Course* course = nullptr;
    SeededRandom chance{0};
    std::optional<Plots> plots;
    std::vector<Vec3> placed; // by the present rule
    MeshGrid walls, panes;

    SCENE_FIELDS(terrain, surface, rules, seed, material, byDay, byNight)
};
