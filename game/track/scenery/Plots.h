#pragma once
#include "engine/core/math/Math.h"
#include <array>
#include <map>
#include <vector>

class Course;

// A rectangle on the ground, along X and Z.
struct Plot {
    Vec2 center{0, 0}, half{0, 0};
    Vec2 right{1, 0}; // its own

    // The one below a box that stands there.
    static Plot Below(const Bounds& box, const Pose& pose);

    Vec2 Ahead() const { return {-right.y, right.x}; }
    std::array<Vec2, 4> Corners() const;
    float DistanceTo(Vec2 point) const;
    bool Overlaps(const Plot& other) const;
};

// The land around a course: what is taken of it, and how it lies to the road.
class Plots {
public:
    explicit Plots(const Course& course);

    // Of the road's middle, with a margin.
    Rect Area(float margin) const;
    // Nearer than this to its edge; negative limits lie on it.
    bool IsNearRoad(const Plot& plot, float limit) const;
    // Or its verges, from the race's camera, were something so high to stand there.
    bool HidesRoad(const Plot& plot, float height) const;
    bool IsFree(const Plot& plot) const;
    void Take(const Plot& plot);

private:
    struct RoadPlace {
        Vec2 middle;
        float halfWidth;
    };

    std::vector<RoadPlace> road;
    std::map<int, std::vector<Plot>> taken; // by rows of land along X
};
