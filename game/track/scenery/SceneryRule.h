#pragma once
#include "engine/render/Mesh.h"
#include "engine/scene/assets/Template.h"

// One of some models, in one of some colours where it is painted. Models are made in centimetres.
struct SceneryChoice {
    std::vector<AssetPtr<Mesh>> pieces;
    std::vector<Color> colors;

    FIELDS(pieces, colors)
};

// Stands in rows on a piece of scenery: people on a stand, cars in a car park. Measured as that piece is.
struct SceneryFilling : SceneryChoice {
    Vec3 at{0, 0, 0}; // the first one
    Vec3 step{0, 0, 0}, rowStep{0, 0, 0};
    int count = 1, rows = 1;
    float share = 1;    // of the places that are taken
    float disorder = 0; // how far they may lie off
    Vec2 yaw{0, 0}, size{1, 1};

    FIELDS_AFTER(SceneryChoice, at, step, rowStep, count, rows, share, disorder, yaw, size)
};

// Where things of one kind stand along a course.
struct SceneryRule : SceneryChoice {
    // Along the whole road or parts of it, or on the land around it.
    enum class Where { Road, Straights, Bends, BendEnds, Land };
    // Inner and outer ones are those of the nearest bend; the middle is on the road.
    enum class Side { Both, Left, Right, Inner, Outer, Middle };
    // Across: its right points along the road.
    enum class Facing { Road, Along, Across, Any };

    std::vector<SceneryFilling> fillings;
    AssetPtr<Template> prop; // comes along: what moves or shines
    Ref<Object> parent;      // of the props; none: the scenery's own object
    Where where = Where::Road;
    Side side = Side::Both;
    Facing facing = Facing::Any;
    float spacing = 20;
    float disorder = 0;   // share of the spacing by which places differ from an even row
    Vec2 run{1, 0};       // so many places in a row are used, then so many are left out
    Vec2 distance{5, 10}; // from the edge of the road to the thing's own
    Vec2 percent{0, 1};   // part of the way
    Vec2 size{1, 1};
    int most = 1000;
    float apart = 0;       // the least distance between two of them
    float room = 1;        // share of its width that it keeps others from
    float unevenness = 10; // of the ground below it that it can bear
    bool isSlim = false;   // may stand between the camera and the road

    FIELDS_AFTER(SceneryChoice, fillings, prop, parent, where, side, facing, spacing, disorder, run, distance,
                 percent, size, most, apart, room, unevenness, isSlim)
};
ENUM_NAMES(SceneryRule::Where, Road, Straights, Bends, BendEnds, Land)
ENUM_NAMES(SceneryRule::Side, Both, Left, Right, Inner, Outer, Middle)
ENUM_NAMES(SceneryRule::Facing, Road, Along, Across, Any)
