#include "game/race/hud/IntroCamera.h"
#include "engine/core/time/Clock.h"
#include "engine/render/light/Light.h"
#include "engine/scene/Object.h"
#include "game/race/DizivUzerController.h"
#include "game/track/DizivUzerTrack.h"

REGISTER_COMPONENT(IntroCamera);

void IntroCamera::OnEnabled() { raceSun->SetEnabled(false); }

void IntroCamera::OnDisabled() {
    if (raceSun) raceSun->SetEnabled(true);
}

void IntroCamera::OnUpdate() {
    DizivUzerTrack* track = dizivUzerController->currentLevelObj.Get();
    if (!track) return;
    float speed = track->cameraRotationMultiplier * (dizivUzerController->reverseRun ? -1.0f : 1.0f);
    Transform& place = GetTransform();
    place.SetLocalEuler(place.LocalEuler() + moveAmount * Clock::FrameTime() * speed);
    camera->transform.SetRotation(LookRotation(lookAt->transform.Position() - camera->transform.Position()));
    if (isReversingDirection) return;
    float yaw = place.LocalEuler().y;
    bool isAtEnd = speed < 0 ? yaw > 320 || (reversedDirection && yaw < 180)
                             : yaw > speed * 320 || (reversedDirection && yaw > speed * 180);
    if (isAtEnd) Start(ReverseRotation());
}

Routine IntroCamera::ReverseRotation() {
    isReversingDirection = true;
    Vec3 start = moveAmount;
    for (float time = 0; time < 1.5f; time += Clock::FrameTime()) {
        moveAmount = Lerp(start, -start, time / 1.5f);
        co_await NextFrame{};
    }
    reversedDirection = !reversedDirection;
    moveAmount = -start;
    co_await Seconds(6);
    isReversingDirection = false;
}
