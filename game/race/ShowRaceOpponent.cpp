#include "game/race/ShowRaceOpponent.h"

REGISTER_COMPONENT(ShowRaceOpponent);
