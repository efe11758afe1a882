#include "game/race/DizivUzerReplay.h"

REGISTER_COMPONENT(DizivUzerReplay);
