/*
 * Spreads its cars along a spline at the start, then moves each by the same distance per frame
 * while allowed.
 */
#include "game/track/props/traffic/CarFollowPath.h"
#include "engine/core/time/Clock.h"
#include "engine/splines/SplineFollower.h"

REGISTER_COMPONENT(CarFollowPath);

void CarFollowPath::OnStarted() {
    for (auto& car : cars) {
        auto* follower = car->Get<SplineFollower>();
        if (!follower) follower = &car->Add<SplineFollower>();
        // OnUpdate does the moving, so the follower must not do so as well.
        follower->movesItself = false;
        follower->loops = true;
        follower->speed = commonSpeed;
        follower->SetSpline(pathToFollow.Get());
        // The count so far sets the place: with an offset of 0.1 the third car starts at 0.2.
        follower->SetPercent(offset * float(followers.size()));
        followers.emplace_back(follower);
    }
}

void CarFollowPath::OnUpdate() {
    if (!isAllowedToMove) return;
    for (auto& follower : followers) follower->Move(commonSpeed * Clock::FrameTime());
}
