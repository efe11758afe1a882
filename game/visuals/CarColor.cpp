#include "game/visuals/CarColor.h"

REGISTER_ASSET(CarColor);
