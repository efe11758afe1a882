#include "game/data/colors/ButtonColor.h"

REGISTER_ASSET(ButtonColor);
