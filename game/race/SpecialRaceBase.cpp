#include "game/race/SpecialRaceBase.h"
#include "game/race/DizivUzerController.h"
#include "game/race/car/CarController.h"

REGISTER_COMPONENT(SpecialRaceBase);

void SpecialRaceBase::Instantiate(DizivUzerController& controller, CarController& car) {
    dizivUzerController = &controller;
    carController = &car;
}
