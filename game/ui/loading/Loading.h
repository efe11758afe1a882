#pragma once
#include "engine/scene/Component.h"

// A sign that turns in steps, like a clock.
class Loading : public Component {
public:
    void SetLoading(bool set);

    void OnEnabled() override { SetLoading(startActive); }

private:
    Routine RotateIE();

    RoutineHandle rotation;
    bool startActive = true;
    bool unscaled = false; // for signs that may be seen in slow motion

    SCENE_FIELDS(startActive, unscaled)
};
