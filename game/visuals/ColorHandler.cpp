#include "game/visuals/ColorHandler.h"

REGISTER_COMPONENT(ColorHandler);
