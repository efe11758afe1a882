#include "game/shell/startup/DoNotDestroyOnLoadHelper.h"
#include "engine/scene/Object.h"

REGISTER_COMPONENT(DoNotDestroyOnLoadHelper);

void DoNotDestroyOnLoadHelper::OnStarted() { object->MakePersistent(); }
