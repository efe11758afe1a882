#pragma once
#include "engine/scene/Component.h"

// The splash of a new driver level. The game doesn't have it yet.
class PlayerLevelUp : public Component {
public:
    static inline Ref<PlayerLevelUp> instance;

    void ShowLevelUp(int /*from*/, int /*to*/) {}
};
