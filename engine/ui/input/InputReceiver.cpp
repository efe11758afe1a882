#include "engine/ui/input/InputReceiver.h"

REGISTER_COMPONENT(InputReceiver);
