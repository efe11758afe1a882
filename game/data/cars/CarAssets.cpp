#include "game/data/cars/CarAssets.h"

REGISTER_ASSET(CarVisuals);
REGISTER_ASSET(CarSounds);
REGISTER_ASSET(CarMaterials);
REGISTER_ASSET(CarSpecialRace);
