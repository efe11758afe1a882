#include "game/core/GlobalDelayedActionHandler.h"
#include "engine/scene/Object.h"

REGISTER_COMPONENT(GlobalDelayedActionHandler, DelayedActionHandler);

void GlobalDelayedActionHandler::OnCreated() {
    if (Instance) return; // a second one serves its own scene
    Instance = this;
    object->MakePersistent();
}
