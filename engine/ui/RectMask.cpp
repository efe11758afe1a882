#include "engine/ui/RectMask.h"

REGISTER_COMPONENT(RectMask);
