#pragma once
#include "engine/core/math/Math.h"
#include <functional>
#include <ostream>
#include <string>

class Player;

// The whole game with its outside services, offscreen and in virtual time. The same steps give the same game.
struct UnseenGame {
    int64_t startTime = 1800000000000; // epoch milliseconds
    glm::ivec2 size{750, 1334};
    std::string scene = "MVFirstScene";
    std::string language = "en"; // whatever the system speaks: players know things by their texts

    // From start to end. False when play says so, or the player has noted a fault, which errors then tells.
    bool Run(const std::function<bool(Player&)>& play, std::ostream& errors) const;
};
