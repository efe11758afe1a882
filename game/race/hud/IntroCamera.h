#pragma once
#include "engine/scene/Component.h"

class DizivUzerController;

// Drifts around the cars at the start, there and back.
class IntroCamera : public Component {
public:
    void OnUpdate() override;

private:
    Routine ReverseRotation();

    Ref<DizivUzerController> dizivUzerController;
    Vec3 moveAmount{0, 0, 0}; // degrees a second
    bool isReversingDirection = false, reversedDirection = false;

    SCENE_FIELDS(dizivUzerController, moveAmount)
};
