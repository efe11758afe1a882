#include "game/ui/buttons/ButtonColor.h"

REGISTER_ASSET(ButtonColor);
