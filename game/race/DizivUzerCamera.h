#pragma once
#include "engine/scene/Component.h"

class DizivUzerController;
class EffectVolume;
class Environment;
struct Color;

// Follows the race car without ever turning: it leans into the way ahead, backs off with speed, comes close
// in slow motion and shakes.
class DizivUzerCamera : public Component {
public:
    // Once a physics step. The direction leads from the car to where it steers.
    void UpdateCamera(const Vec3& direction, bool stopDriving);
    float CameraCarDistance() const;
    // In place of a shake that is still under way.
    void StartShake(float amount, float time);
    void ToggleZoomOnCar() { zoomInOnCar = !zoomInOnCar; }
    EffectVolume* Effects() const { return _postProcessVolume.Get(); }
    // Of all that is far away.
    void SetHazeColor(const Color& color);

    void OnStarted() override;
    void OnUpdate() override;

private:
    void Shake();
    void UpdateEffects();
    void UpdateHaze();
    Vec3 CarPosition() const;

    Ref<DizivUzerController> raceController;
    Ref<Object> _audioListnerTransform;
    Ref<EffectVolume> _postProcessVolume;
    Ref<Environment> environment;
    Vec3 cameraOffset{0, 0, 0}, cameraOffsetAdd{0, 0, 0};
    float zoomOffset = 0, speedLerp = 0;
    bool zoomInOnCar = false, _SetListnerInCamera = true;
    float _ListenerOffsetFromCar = 10;

    Vec3 shakeVector{0, 0, 0};
    struct {
        float amount = 0, time = 0, left = 0;
    } shake;

    SCENE_FIELDS(raceController, _audioListnerTransform, _postProcessVolume, environment, cameraOffset,
                 cameraOffsetAdd, zoomOffset, speedLerp, zoomInOnCar, _SetListnerInCamera,
                 _ListenerOffsetFromCar)
};
