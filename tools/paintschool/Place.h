#pragma once
#include "engine/core/math/Math.h"
#include <array>
#include <optional>
#include <vector>

class Chance;

// Where a car is photographed: sky, sun, ground and what stands around. A cloudless sky has a light of
// about 1.
class Place {
public:
    explicit Place(Chance& chance);

    // The light that comes from there.
    Vec3 Seen(const Vec3& from, const Vec3& way) const;
    // Of a picture that was cut out and put before a plain ground.
    std::optional<Vec3> backdrop;
    Vec3 towardsSun{0, 1, 0}, sun{0, 0, 0};
    Vec3 inShade{0.35f, 0.35f, 0.35f}; // so much is left of the ground's light

private:
    struct Thing { // as high as that part of its distance
        float from, to, bottom, top;
        Vec3 light;
        float pattern;
        bool isLeafy;
    };
    struct Lamp {
        Vec3 way, along, across;
        Vec3 light;
    };
    struct Strip { // of the ground, beyond a line
        Vec2 across;
        float from, to;
        Vec3 color;
        float grain;
    };

    void BuildStreet(Chance& chance);
    void BuildStudio(Chance& chance);
    void BuildHall(Chance& chance);
    void AddLamp(const Vec3& at, const Vec2& size, const Vec3& light);
    void AddThings(Chance& chance, int count, float top);
    Vec3 Sky(const Vec3& way) const;
    Vec3 Ground(const Vec3& point) const;

    Vec3 zenith{1, 1, 1}, horizon{1, 1, 1}, cloud{2, 2, 2};
    float clouds = 0, cloudSize = 1;
    Vec3 daylight{1, 1, 1}; // on the ground
    Vec2 shift{0, 0};       // of all patterns
    std::vector<Thing> things;
    std::vector<Lamp> lamps;
    std::vector<Strip> strips;
};
