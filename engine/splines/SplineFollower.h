#pragma once
#include "engine/splines/Spline.h"

// Puts its object on a spline, and may drive it along.
class SplineFollower : public Component {
public:
    Spline* GetSpline() const { return spline.Get(); }
    void SetSpline(Spline* newSpline);
    // Reads back exactly as it was set.
    double Percent() const { return percent; }
    void SetPercent(double newPercent);
    // To the right of the spline.
    void SetOffset(float newOffset);
    void Move(double distance);
    // Where it is, offset included.
    const SplineSample& Result() const { return result; }

    float speed = 1; // units a second, while it moves by itself
    bool movesItself = false;
    bool loops = true; // or stops at the end

    void OnEnabled() override { Place(); }
    void OnUpdate() override;

private:
    void Place();

    Ref<Spline> spline;
    double percent = 0;
    float offset = 0;
    SplineSample result;

    SCENE_FIELDS(spline, percent, offset, speed, movesItself, loops)
};
