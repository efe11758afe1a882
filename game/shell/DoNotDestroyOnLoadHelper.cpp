#include "game/shell/DoNotDestroyOnLoadHelper.h"
#include "engine/scene/Object.h"

REGISTER_COMPONENT(DoNotDestroyOnLoadHelper);

void DoNotDestroyOnLoadHelper::OnStarted() { object->MakePersistent(); }
