#pragma once
#include "engine/scene/Component.h"

// The ears: where placed sounds are heard from. The one switched on last counts; when it goes, the one
// before.
class AudioListener : public Component {
public:
    static AudioListener* Present();

    void OnEnabled() override;
    void OnDisabled() override;
};
