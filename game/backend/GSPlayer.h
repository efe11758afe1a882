#pragma once
#include "game/shell/MVDebug.h"

// The signed-in player, as the backend keeps it.
struct GSPlayer {
    std::string player_id;
    MVDebug::PlayerDebug player_debug;

    FIELDS(player_id, player_debug)
};
