#pragma once
#include "engine/core/math/Curve.h"
#include "engine/scene/Component.h"

class CarFollowNetworkSpawner;
class SplineFollower;

// A car of the traffic: it drives to the end of its follower's spline, and goes back to its spawner there.
class CarFollowNetwork : public Component {
public:
    static constexpr float NoPercentage = -1;

    // A share of the way.
    void SetStartPercentage(float percentage);
    void ResetCar();

    void OnStarted() override;
    void OnUpdate() override;

private:
    Curve speedCurve; // along the way; 1 is the usual speed
    bool _breaking = false;
    float startPercentage = NoPercentage;
    Ref<CarFollowNetworkSpawner> _carFollowNetworkSpawner;

    Ref<SplineFollower> _splineFollower;

    SCENE_FIELDS(speedCurve, _breaking, startPercentage, _carFollowNetworkSpawner)
    SCENE_OPERATIONS(ResetCar)
};
