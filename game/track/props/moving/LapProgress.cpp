/*
 * Reads the car's place on the racing line anew at each call, clamped to 0 to 1, or gives nothing
 * without a race or spline.
 */
#include "game/track/props/moving/LapProgress.h"
#include "engine/splines/SplineFollower.h"
#include "game/race/DizivUzerController.h"

std::optional<LapProgress> LapProgress::Now() {
    auto& race = DizivUzerController::instance;
    if (!race || !race->splineFollowOptimal->GetSpline()) return std::nullopt;
    const SplineFollower& follower = *race->splineFollowOptimal;
    return LapProgress{*follower.GetSpline(), Clamp01(float(follower.Percent())), race->IsReversedRun()};
}
