#pragma once
#include "engine/scene/Component.h"

class DizivUzerController;
class Light;

// Swings its camera there and back on a circle, with the cars at the start in view.
class IntroCamera : public Component {
public:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnUpdate() override;

private:
    Routine ReverseRotation();

    Ref<DizivUzerController> dizivUzerController;
    Ref<Object> camera, lookAt;
    Ref<Light> raceSun;       // gives way to the light that the cars are shown in
    Vec3 moveAmount{0, 0, 0}; // degrees a second
    bool isReversingDirection = false, reversedDirection = false;

    SCENE_FIELDS(dizivUzerController, camera, lookAt, raceSun, moveAmount)
};
