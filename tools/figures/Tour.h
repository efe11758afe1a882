#pragma once
#include "tools/figures/PlayedGame.h"
#include "tools/player/Player.h"

// A walk by taps from the lobby through the scenes and panels, and back.
class Tour {
public:
    struct Stop {
        std::string screen;
        std::string way, opening;   // steps, parted by commas: up to the screen, and those that open it
        std::function<void()> show; // in place of the latter, for what a player has to earn
    };
    // These leave the player as they found him, so that they can be repeated.
    static const std::vector<Stop>& Round();
    // These pay out.
    static const std::vector<Stop>& Once();

    Tour();
    void Play(std::string steps);
    void Open(const Stop& stop);

private:
    PlayedGame game;
    Player player;
};
