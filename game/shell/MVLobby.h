#pragma once
#include "engine/scene/Component.h"

// The player's place between races.
class MVLobby : public Component {
public:
    // A notice holds the player in the lobby.
    static inline bool showBeta = false;
};
