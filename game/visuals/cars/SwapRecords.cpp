#include "game/visuals/cars/SwapRecords.h"

REGISTER_ASSET(MaterialSwap);
REGISTER_COMPONENT(SwapOutRandomCarSpecificCar);
REGISTER_COMPONENT(ConvertMaterials);
REGISTER_COMPONENT(AddLagHelper);
