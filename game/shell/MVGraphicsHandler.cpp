#include "game/shell/MVGraphicsHandler.h"

REGISTER_COMPONENT(MVGraphicsHandler);
