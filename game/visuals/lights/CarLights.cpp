#include "game/visuals/lights/CarLights.h"
#include "engine/scene/Object.h"

REGISTER_COMPONENT(CarLights);

void CarLights::SetLight(bool set) {
    if (lightObj) lightObj->SetActive(set);
    if (lightConeObj) lightConeObj->SetActive(set);
}
