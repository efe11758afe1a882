#pragma once
#include "engine/render/models/Hull.h"
#include "engine/scene/assets/Asset.h"

class Mesh;

// A hole along X that the first blend shape closes, and a pattern that runs around the tread so many times.
struct Tyre {
    float hole = 0;
    int pattern = 8;

    FIELDS(hole, pattern)
};

// A blend shape: what lies beyond a place along an axis leans that way, more and more.
struct Bend {
    Vec3 along{0, 1, 0};
    float from = 0, to = 100;
    Vec3 move{0, 0, 0};

    FIELDS(along, from, to, move)
};

// A thing made of a few numbers in a text file, as those in assets/models. In a scene file it is a mesh:
// mesh="models/cars/pebble#body", made by the build. Its materials are the paint, the trim and the glass.
class Model : public Asset {
public:
    Skin Build() const;
    AssetPtr<Mesh> ToMesh() const;

private:
    void MakeTyre(Mesh& mesh) const;

    std::vector<Hull> hulls;
    std::vector<Box> boxes;
    std::vector<Turned> turned;
    std::vector<Tube> tubes;
    std::vector<Plate> plates;
    std::vector<Sheet> sheets;
    Vec3 turn{0, 0, 0}; // of the whole
    float scale = 1;
    float shade = 0;             // up to this height its surface gets lighter
    float fade = 0;              // how far along Z it vanishes
    bool isSmooth = false;       // all of its pieces
    Vec2 seats{0, 0};            // Z and Y of the head rests that show behind its glass
    bool areSheetsApart = false; // in a material after the others
    std::optional<Tyre> tyre;
    std::vector<Bend> bends;

    SCENE_FIELDS(hulls, boxes, turned, tubes, plates, sheets, turn, scale, shade, fade, isSmooth, seats,
                 areSheetsApart, tyre, bends)
};
