#include "game/social/ExsistingSocialPlayer.h"

REGISTER_COMPONENT(ExsistingSocialPlayer);
