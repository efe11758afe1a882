#pragma once
#include "engine/core/Ptr.h"
#include "engine/scene/Component.h"

struct PlayerBanned;

// Where the game stops when it may not be played on.
class MVPleaseUpdate : public Component {
public:
    static inline Ptr<PlayerBanned> playerBanned;
};
