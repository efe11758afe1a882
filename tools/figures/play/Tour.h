#pragma once
#include "tools/figures/play/PlayedGame.h"
#include "tools/player/Player.h"
#include <memory>

// A walk by taps through the scenes and panels.
class Tour {
public:
    struct Stop {
        std::string screen;
        std::string way, opening;   // steps, parted by commas: up to the screen, and those that open it
        std::function<void()> show; // in place of the latter, for what a player has to earn
    };
    static constexpr const char *FirstLobby = "the newcomer's first lobby", *FirstRace = "the first race";
    // From the sign-up through the first race to the list with the second.
    static const std::vector<Stop>& FirstSteps();
    // From the lobby and back. These leave the player as they found him, so that they can be repeated.
    static const std::vector<Stop>& Round();
    // These pay out.
    static const std::vector<Stop>& Once();

    // Of a player who owns some cars, from the lobby on.
    Tour();
    static Tour OfNewcomer() { return Tour(std::make_unique<NewGame>()); }

    void Play(std::string steps);
    void Open(const Stop& stop);

private:
    explicit Tour(std::unique_ptr<NewGame> game) : game(std::move(game)) {}

    std::unique_ptr<NewGame> game;
    Player player;
};
