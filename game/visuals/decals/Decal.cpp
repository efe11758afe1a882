#include "game/visuals/decals/Decal.h"

REGISTER_ASSET(Decal);
