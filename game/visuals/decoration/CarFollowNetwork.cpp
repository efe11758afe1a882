#include "game/visuals/decoration/CarFollowNetwork.h"
#include "engine/core/time/Clock.h"
#include "engine/splines/SplineFollower.h"
#include "game/visuals/decoration/CarFollowNetworkSpawner.h"

REGISTER_COMPONENT(CarFollowNetwork);

void CarFollowNetwork::OnStarted() {
    _splineFollower = Get<SplineFollower>();
    if (startPercentage != NoPercentage) _splineFollower->SetPercent(startPercentage);
    _splineFollower->SetEnabled(true);
}

void CarFollowNetwork::SetStartPercentage(float percentage) {
    startPercentage = percentage;
    if (_splineFollower) _splineFollower->SetPercent(percentage); // one from the pool does not start again
}

void CarFollowNetwork::ResetCar() {
    if (_splineFollower) _splineFollower->SetPercent(0);
}

void CarFollowNetwork::OnUpdate() {
    constexpr float UsualSpeed = 16, Braked = 0.33f, End = 0.99f;
    float progress = float(_splineFollower->Percent());
    float wanted = speedCurve.At(progress) * UsualSpeed * (_breaking ? Braked : 1);
    _splineFollower->speed = Lerp(_splineFollower->speed, wanted, 2 * Clock::FrameTime());
    if (progress > End) _carFollowNetworkSpawner->ReturnToPool(this);
}
