#pragma once
#include "engine/splines/Spline.h"

// Lays out a closed road by its corners, and finds the racing line on it.
class Course : public Component {
public:
    static constexpr int CallbackOrder = -20;  // all else is built along it
    static constexpr float SharpBend = 0.025f; // curvature

    // Where two straights would meet, seen from above. One in a straight only sets height, width and bank.
    struct Corner {
        Vec2 at{0, 0};
        float radius = 30;
        float height = 0;
        float width = 0; // 0: as everywhere
        float bank = 0;  // degrees that the road leans into the bend

        FIELDS(at, radius, height, width, bank)
    };
    // The road at one place, from side to side.
    struct Slice {
        Vec3 middle, right, up;
        float halfWidth;

        Vec3 At(float sideways, float height = 0) const { return middle + right * sideways + up * height; }
    };

    Slice At(double percent) const;
    // 1 / radius, to the right; 0 on straights.
    float CurvatureAt(double percent) const;
    // Whether one has to let go for the bend there.
    bool IsSharpAt(double percent) const { return std::abs(CurvatureAt(percent)) > SharpBend; }
    const Spline& Road() const { return *roadPath; }

    void OnCreated() override;

private:
    // A corner's bend with the straight before it. All distances are from the start.
    struct Bend {
        Vec2 start, entry, end, center; // of the straight, of the arc
        float angle;                    // radians, to the right
        double from, arcFrom, to;
        float height, width, bank;

        Vec2 At(double distance) const;
        double Middle() const { return (arcFrom + to) / 2; }
    };
    void LayOut();
    const Bend& BendAt(double distance) const;
    float Blend(double percent, float Bend::* value) const;
    std::vector<Vec3> RacingLine(const std::vector<Vec3>& middles) const;

    std::vector<Corner> corners;
    float width = 14;
    float margin = 3; // from the road's edge to the racing line
    Ref<Spline> roadPath, racingLine;

    std::vector<Bend> bends;

    SCENE_FIELDS(corners, width, margin, roadPath, racingLine)
};
