#pragma once
#include "engine/scene/Component.h"

class Spline;
class SplineFollower;

// Scenery cars that drive one behind the other along a spline.
class CarFollowPath : public Component {
public:
    void StartPathFollowing() { isAllowedToMove = true; }
    void PausePathFollowing() { isAllowedToMove = false; }
    void ResetPathFollwing() { isAllowedToMove = false; }

    void OnStarted() override;
    void OnUpdate() override;

private:
    Ref<Spline> pathToFollow;
    bool isAllowedToMove = false;
    float commonSpeed = 1;
    std::vector<Ref<Object>> cars;
    std::vector<Ref<SplineFollower>> followers;
    float offset = 0; // from one car to the next, as a share of the way

    SCENE_FIELDS(pathToFollow, isAllowedToMove, commonSpeed, cars, offset)
    SCENE_OPERATIONS(StartPathFollowing, PausePathFollowing, ResetPathFollwing)
};
