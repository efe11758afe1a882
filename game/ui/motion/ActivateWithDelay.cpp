/*
 * Waits delayInSec in a routine begun at start, then activates the object.
 */
#include "game/ui/motion/ActivateWithDelay.h"
#include "engine/scene/Object.h"

REGISTER_COMPONENT(ActivateWithDelay);

Routine ActivateWithDelay::Activate() {
    co_await Seconds(delayInSec);
    activateObject->SetActive(true);
}
