#include "game/data/colors/CarColor.h"

REGISTER_ASSET(CarColor);
