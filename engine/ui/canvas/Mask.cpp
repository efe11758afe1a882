#include "engine/ui/canvas/Mask.h"

REGISTER_COMPONENT(Mask);
