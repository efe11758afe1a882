#pragma once
#include "tools/figures/play/NewGame.h"

// For a new player who has a car and is past the first steps.
class PlayedGame : public NewGame {
public:
    PlayedGame();
};
