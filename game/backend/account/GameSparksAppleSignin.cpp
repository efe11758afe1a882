#include "game/backend/account/GameSparksAppleSignin.h"

REGISTER_COMPONENT(GameSparksAppleSignin);
