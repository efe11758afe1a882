#include "game/visuals/lights/CarLights.h"
#include "engine/scene/Object.h"
#include "game/visuals/lights/ManualLensFlare.h"

REGISTER_COMPONENT(CarLights);

void CarLights::SetLight(bool set) {
    if (!lightObj) return; // by day
    lightObj->SetActive(set);
    if (lightConeObj) lightConeObj->SetActive(set);
    if (lensFlare) lensFlare->object->SetActive(set);
}
