#pragma once
#include "engine/scene/Component.h"

// Shows an object some time after its own has started.
class ActivateWithDelay : public Component {
public:
    void OnStarted() override { Start(Activate()); }

private:
    Routine Activate();

    Ref<Object> activateObject;
    float delayInSec = 0;

    SCENE_FIELDS(activateObject, delayInSec)
};
