#pragma once
#include "engine/scene/Component.h"

class LightGlow;

// Switches its children and some lamps on as a lap begins, or when the car comes to a trigger after that.
class EnableChildrenOnRound : public Component {
public:
    void EnableChildrenFromCollider();

    void OnStarted() override;

private:
    void EnableChildren();

    bool enableOnlyOnLastRound = true, useCollider = true;
    std::vector<Ref<LightGlow>> lights;

    bool isAllowedToEnable = false;

    SCENE_FIELDS(enableOnlyOnLastRound, useCollider, lights)
    SCENE_OPERATIONS(EnableChildrenFromCollider)
};
