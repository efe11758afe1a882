#include "engine/splines/SplineProjector.h"

REGISTER_COMPONENT(SplineProjector);

void SplineProjector::ComputeNow() {
    if (spline) SetPercent(spline->Project(GetTransform().Position()));
}

void SplineProjector::SetPercent(double newPercent) {
    percent = newPercent;
    if (!spline || !target) return;
    SplineSample nearest = spline->At(percent);
    target->transform.SetPosition(nearest.position);
    target->transform.SetRotation(nearest.rotation);
}
