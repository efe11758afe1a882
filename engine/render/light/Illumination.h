#pragma once
#include "engine/core/math/Color.h"
#include <array>
#include <vector>

class Fingerprint;
class Light;
struct Draw;
struct View;

// What falls on the things in one picture: the sun with its shadows, lamps, and the haze before them.
class Illumination {
public:
    // As the programs read it.
    struct Lamp {
        Vec4 place{0}; // from the camera, and 1 / range squared
        Vec4 color{0}; // and how sharp the edge of its cone is
        Vec4 axis{0};  // and where the cone ends

        bool Shines() const { return place.w > 0; }
    };

    // Of the interface: none.
    Illumination() = default;
    explicit Illumination(const View& view);
    // No other picture may be under way.
    void DrawShadows(const View& view);
    // With what casts shadows.
    void AddTo(Fingerprint& print, const View& view) const;

    // Hands the view and its light to all programs.
    void Send(const View& view);
    // The nearest ones that reach what is drawn; the others don't shine.
    std::array<Lamp, 4> LampsOn(const Draw& draw, const View& view) const;

private:
    // As the programs read them.
    struct Values {
        Mat4 fromWorld{1}; // from around the camera: its position is taken off the models, to keep them exact
        Mat4 toShadow{1};
        Vec4 lastTexel{1}; // that is in use in the shadow map: its middle
        Vec4 cameraRight{1, 0, 0, 0}, cameraUp{0, 1, 0, 0};
        Vec4 sunDirection{0, 1, 0, 0}; // towards it; 1 when it casts shadows
        Vec4 sunColor{1, 1, 1, 0};
        Vec4 sky{0}, horizon{0};
        Vec4 haze{0}; // where it starts, 1 / its depth
        Vec4 time{0};
    };

    void ShineFrom(const Light& light);
    void AddLamp(const Light& light, const View& view);

    Values values;
    const Light* sun = nullptr; // when it casts shadows
    std::vector<Lamp> lamps;    // from near to far
};
