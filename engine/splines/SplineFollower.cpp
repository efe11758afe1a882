#include "engine/splines/SplineFollower.h"
#include "engine/core/Log.h"
#include "engine/core/time/Clock.h"
#include <algorithm>

REGISTER_COMPONENT(SplineFollower);

void SplineFollower::SetSpline(Spline* newSpline) {
    spline = newSpline;
    Place();
}

void SplineFollower::SetPercent(double newPercent) {
    if (!std::isfinite(newPercent))
        return Log::Warning(object->name + ": a percent that is no finite number was refused");
    percent = std::clamp(newPercent, 0.0, 1.0);
    Place();
}

void SplineFollower::SetOffset(float newOffset) {
    offset = newOffset;
    Place();
}

void SplineFollower::Move(double distance) {
    if (!spline) return;
    double next = percent + spline->PercentAt(distance);
    SetPercent(loops ? next - std::floor(next) : next);
}

void SplineFollower::OnUpdate() {
    if (movesItself) Move(double(speed) * Clock::FrameTime());
}

void SplineFollower::Place() {
    if (!spline) return;
    result = spline->At(percent);
    result.position += result.rotation * Vec3(offset, 0, 0);
    GetTransform().SetPosition(result.position);
    GetTransform().SetRotation(result.rotation);
}
