#include "game/shell/FirstExecutionScript.h"

REGISTER_COMPONENT(FirstExecutionScript);
