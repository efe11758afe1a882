#include "game/race_org/RaceGroup.h"

REGISTER_ASSET(RaceGroup);
