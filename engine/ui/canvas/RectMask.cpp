#include "engine/ui/canvas/RectMask.h"

REGISTER_COMPONENT(RectMask);
