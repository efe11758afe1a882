#pragma once
#include "engine/splines/Spline.h"

// Finds the place on a spline that lies nearest to its object, and puts a target there.
class SplineProjector : public Component {
public:
    void SetSpline(Spline* newSpline) { spline = newSpline; }
    Spline* GetSpline() const { return spline.Get(); }
    Object* Target() const { return target.Get(); }

    void ComputeNow();
    double Percent() const { return percent; }
    // Moves the target too.
    void SetPercent(double newPercent);

private:
    Ref<Spline> spline;
    Ref<Object> target;
    double percent = 0;

    SCENE_FIELDS(spline, target)
};
