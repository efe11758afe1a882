#include "game/progression/ToolboxContent.h"

REGISTER_COMPONENT(ToolboxContent);
