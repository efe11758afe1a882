#include "game/race/DizivUzerCamera.h"
#include "engine/core/math/Random.h"
#include "engine/core/time/Clock.h"
#include "engine/render/effects/Effects.h"
#include "engine/render/light/Environment.h"
#include "engine/scene/Object.h"
#include "game/race/DizivUzerController.h"
#include "game/race/car/CarController.h"
#include <glm/geometric.hpp>

REGISTER_COMPONENT(DizivUzerCamera);

// The shares by which it moves on are made for 50 steps a real second, which races have at any time scale.

void DizivUzerCamera::OnStarted() {
    if (_postProcessVolume && DizivUzerController::UseSlowmotion()) _postProcessVolume->SetEnabled(true);
}

Vec3 DizivUzerCamera::CarPosition() const { return raceController->carController->GetTransform().Position(); }

float DizivUzerCamera::CameraCarDistance() const {
    return glm::distance(GetTransform().Position(), CarPosition());
}

void DizivUzerCamera::UpdateCamera(const Vec3& direction, bool stopDriving) {
    // At the end the car is seen below the times, not behind them.
    Vec3 ahead = stopDriving ? GetTransform().Up() * 2.8f : Normalized(direction);
    cameraOffsetAdd = Lerp(cameraOffsetAdd, ahead, 0.01f);
    float speed = raceController->carController->CurrentSpeed();
    if (stopDriving) {
        zoomOffset = Lerp(zoomOffset, -10.0f, 0.015f);
        speedLerp = Lerp(speedLerp, 0.0f, 0.02f);
    } else {
        zoomOffset = Lerp(zoomOffset, 2 * speed - (raceController->InSlowMotion ? 50 : 0), 0.03f);
        speedLerp = Lerp(speedLerp, speed, 0.04f);
    }
    if (_postProcessVolume) UpdateEffects();

    Vec3 forward = GetTransform().Forward(), position = CarPosition() + cameraOffset;
    if (zoomInOnCar)
        position += forward * 20.0f;
    else
        position += cameraOffsetAdd * (speedLerp / 10 + 5) - forward * zoomOffset;
    position += shakeVector;
    GetTransform().SetPosition(position);
    if (environment) UpdateHaze();

    if (!_audioListnerTransform) return;
    if (_SetListnerInCamera)
        _audioListnerTransform->transform.SetLocalPosition(Vec3(0));
    else
        _audioListnerTransform->transform.SetPosition(CarPosition() + Normalized(position - CarPosition()) *
                                                                          _ListenerOffsetFromCar);
}

void DizivUzerCamera::SetHazeColor(const Color& color) {
    if (environment) environment->horizon = environment->sky = color;
}

// It begins behind the car, however far that is.
void DizivUzerCamera::UpdateHaze() {
    float distance = CameraCarDistance();
    environment->hazeStart = distance * 1.05f;
    environment->hazeEnd = distance * 2.8f;
}

void DizivUzerCamera::UpdateEffects() {
    bool isSlow = raceController->InSlowMotion, isFading = raceController->FadingOutOfSlowMotion;
    auto move = [&](float value, float slow, float usual, float afterwards) {
        if (isSlow && !isFading) return Lerp(value, slow, 0.1f);
        return Lerp(value, usual, isSlow ? 0.005f : afterwards);
    };
    EffectVolume::Vignette& vignette = _postProcessVolume->vignette;
    vignette.isOn = vignette.intensity >= 0.01f;
    vignette.intensity = move(vignette.intensity, 0.85f, 0, 0.0075f);

    EffectVolume::DepthOfField& depth = _postProcessVolume->depthOfField;
    depth.isOn = depth.aperture <= 1.99f;
    depth.aperture = move(depth.aperture, 0.4f, 2, 0.15f);
    if (depth.isOn)
        depth.focusDistance = glm::dot(CarPosition() - GetTransform().Position(), GetTransform().Forward());
}

// No routine: shakes begin within physics steps, which take no memory.
void DizivUzerCamera::StartShake(float amount, float time) {
    shake = {amount, time, time};
    Shake();
}

void DizivUzerCamera::OnUpdate() {
    shake.left -= Clock::FrameTime();
    Shake();
}

void DizivUzerCamera::Shake() {
    shakeVector =
        shake.left > 0 ? Random::InsideSphere() * shake.amount * (shake.left / shake.time) : Vec3(0);
}
