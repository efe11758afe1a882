#include "engine/ui/InputReceiver.h"

REGISTER_COMPONENT(InputReceiver);
