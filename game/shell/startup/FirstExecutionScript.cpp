#include "game/shell/startup/FirstExecutionScript.h"

REGISTER_COMPONENT(FirstExecutionScript);
