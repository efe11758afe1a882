#include "game/progression/MVShowMissions.h"

REGISTER_COMPONENT(MVShowMissions);
