#include "game/garage/DragToRotateObject.h"

REGISTER_COMPONENT(DragToRotateObject);
