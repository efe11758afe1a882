#pragma once
#include "engine/scene/Component.h"

class DizivUzerController;

// Swings its camera there and back on a circle, with the cars at the start in view.
class IntroCamera : public Component {
public:
    void OnUpdate() override;

private:
    Routine ReverseRotation();

    Ref<DizivUzerController> dizivUzerController;
    Ref<Object> camera, lookAt;
    Vec3 moveAmount{0, 0, 0}; // degrees a second
    bool isReversingDirection = false, reversedDirection = false;

    SCENE_FIELDS(dizivUzerController, camera, lookAt, moveAmount)
};
