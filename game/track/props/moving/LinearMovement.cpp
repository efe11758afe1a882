/*
 * Each frame turns the car's lap percentage into a share of the object's way and eases the object
 * towards that point. The road points are projected onto the racing line once, on the first frame
 * with a lap, and kept. Once shouldMove is cleared, the work ends until ResetObjectPosition sets
 * it again.
 */
#include "game/track/props/moving/LinearMovement.h"
#include "engine/core/Log.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "engine/splines/Spline.h"
#include "game/track/props/moving/LapProgress.h"

REGISTER_COMPONENT(LinearMovement);

std::optional<float> LinearMovement::Stretch::ShareAt(float carPercentage, bool isReversed) const {
    auto unwrapped = [&](float percent) { return percent < minimumPercentage ? percent + 1 : percent; };
    // With a stretch from 0.9 to 0.1 the end becomes 1.1 and a car at 0.05 becomes 1.05. Measured
    // at 0, the share is 0.15 / 0.1 = 1.5, or 0.5 when reversed.
    float car = unwrapped(carPercentage), end = unwrapped(maximumPercentage);
    if (car <= minimumPercentage || car >= end) return std::nullopt;
    float entry = isReversed ? end : minimumPercentage, way = unwrapped(measuringPoint) - entry;
    // A measuring point right at the entry leaves nothing to divide by, so the whole way counts as
    // done.
    return way == 0 ? 1 : (car - entry) / way;
}

void LinearMovement::ResetObjectPosition() {
    objectToMove->transform.SetPosition(moveFrom->transform.Position());
    shouldMove = true;
}

void LinearMovement::OnUpdate() {
    if (mode == MovementMode::Constant) return Log::Warning("Not yet implemented");
    auto lap = LapProgress::Now();
    if (!lap || !shouldMove) return;
    auto project = [&](const Ref<Object>& point) {
        return float(lap->line.Project(point->transform.Position()));
    };
    if (!stretch)
        stretch = {project(minimumPointOnRoad), project(maximumPointOnRoad), project(measuringPointOnRoad)};
    std::optional<float> share = stretch->ShareAt(lap->percent, lap->isReversed);
    if (!share) return;
    Transform& moved = objectToMove->transform;
    Vec3 newPosition = Lerp(moveFrom->transform.Position(), moveTo->transform.Position(), *share);
    moved.SetPosition(Lerp(moved.Position(), newPosition, Clock::FrameTime() * 5));
    shouldMove = *share <= 0.982f;
}
