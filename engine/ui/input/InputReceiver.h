#pragma once
#include "engine/scene/Component.h"

// A canvas takes touches only while one of these is switched on beside it; so does a camera for the things
// with a collider that it shows on the screen.
class InputReceiver : public Component {
public:
    void OnEnabled() override;
    void OnDisabled() override;

    // Those that are switched on.
    static const std::vector<InputReceiver*>& All();
};
