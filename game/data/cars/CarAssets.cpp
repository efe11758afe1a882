#include "game/data/cars/CarAssets.h"
#include "engine/render/Material.h"

REGISTER_ASSET(CarVisuals);
REGISTER_ASSET(CarSounds);
REGISTER_ASSET(CarMaterials);
REGISTER_ASSET(CarSpecialRace);
