#pragma once
#include "engine/scene/Component.h"

// In all scenes but the first: a game that was started here starts over there.
class ForceFirstScene : public Component {
public:
    void OnCreated() override;
};
