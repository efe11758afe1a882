/*
 * StartTracking makes the camera render into target and puts that same texture on the screen;
 * OnLateUpdate then keeps the camera aimed at the car. StopTracking switches camera and screen off
 * and leaves the last direction as it is. Without a camera on the object, neither call changes
 * anything.
 */
#include "game/track/props/reacting/RaceObjectTrackCar.h"
#include "engine/core/Log.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Object.h"

REGISTER_COMPONENT(RaceObjectTrackCar);

void RaceObjectTrackCar::StartTracking(Object* car) {
    auto* cam = Get<Camera>();
    if (!cam) return Log::Failure("Cam variable not set in RaceObjectTrackCar!");
    cam->target = target;
    cam->SetEnabled(true);
    carToTrack = car;
    if (!screen) return;
    screen->OwnMaterial()->SetTexture(AssetPtr<Texture>(target.Shared()));
    screen->SetEnabled(true);
}

void RaceObjectTrackCar::StopTracking() {
    auto* cam = Get<Camera>();
    if (!cam) return;
    cam->SetEnabled(false);
    cam->target = nullptr;
    carToTrack = nullptr;
    if (screen) screen->SetEnabled(false);
}

void RaceObjectTrackCar::OnLateUpdate() {
    if (carToTrack) GetTransform().LookAt(carToTrack->transform.Position());
}
