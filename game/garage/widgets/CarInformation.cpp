#include "game/garage/widgets/CarInformation.h"
#include "engine/core/text/Culture.h"
#include "engine/ui/text/Text.h"
#include "game/data/cars/Car.h"
#include "game/data/cars/UniCar.h"

REGISTER_COMPONENT(CarInformation);

void CarInformation::SetToCar(const Ptr<Car>& car) {
    Ptr<UniCar> unicar = car->carData->unicar();
    _productionPeriod->SetText(FillText("{0} - {1}", unicar->Period_from, unicar->Period_to));
    _description->SetText(unicar->GetDescription());
}
