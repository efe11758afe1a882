#pragma once
#include "engine/core/Fields.h"
#include "engine/core/Ptr.h"
#include "game/data/Enums.h"

struct Car;

enum class CarSortTypes { TIME, NAME, PROGRESS, ACCELERATION, TOPSPEED, HANDLING, SCORE };
ENUM_NAMES(CarSortTypes, TIME, NAME, PROGRESS, ACCELERATION, TOPSPEED, HANDLING, SCORE)

// The best ones first. Stats count as they do on that kind of track, unless it is Unknown.
void SortCars(std::vector<Ptr<Car>>& cars, CarSortTypes type, GameVehicleTag trackTag);
