#include "game/backend/GameSparksAppleSignin.h"

REGISTER_COMPONENT(GameSparksAppleSignin);
