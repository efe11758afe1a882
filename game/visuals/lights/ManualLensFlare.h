#pragma once
#include "engine/scene/Component.h"

class MeshRenderer;

// The glare of a lamp that shines at the camera.
class ManualLensFlare : public Component {
public:
    Ref<Object> cameraTransform;

    void SetCameraTransform(Object* newCamera) { cameraTransform = newCamera; }
    // With its lamp. Whether it is seen is up to the camera.
    void TurnOnFlare() { isTurnedOn = true; }
    void TurnOffFlare();

    void OnStarted() override;
    void OnUpdate() override;

private:
    // As the lamp turns to the camera, or away.
    void Switch(bool on);

    Ref<Object> carTransform; // whose way the lamp shines
    Ref<MeshRenderer> lensFlare;
    bool isCarLensFlare = true, useSelfForwardDirection = false;
    Vec3 initalScale{1, 1, 1};
    bool isTurnedOn = false, _isLensOn = false;

    SCENE_FIELDS(cameraTransform, carTransform, lensFlare, isCarLensFlare, useSelfForwardDirection)
};
