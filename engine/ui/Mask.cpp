#include "engine/ui/Mask.h"

REGISTER_COMPONENT(Mask);
