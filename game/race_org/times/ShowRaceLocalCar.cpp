#include "game/race_org/times/ShowRaceLocalCar.h"
#include "engine/scene/Object.h"
#include "engine/ui/text/Text.h"
#include "game/core/MVTimeHandler.h"
#include "game/data/cars/Car.h"
#include "game/garage/widgets/CarImage.h"
#include "game/garage/widgets/CarNameAndTag.h"

REGISTER_COMPONENT(ShowRaceLocalCar);

void ShowRaceLocalCar::SetToCar(const Ptr<Car>& car, float time) {
    if (!car || !car->carData) return object->SetActive(false);
    _carNameAndTag->SetToCar(car);
    _carNameAndTag->SetFitInParent();
    _carImage->SetToCar(car);
    carRaceTime_text->SetText(MVTimeHandler::FormatTime(double(time)));
}
