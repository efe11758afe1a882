#include "game/garage/list/BaseCarButton.h"
#include "engine/scene/Object.h"
#include "game/garage/widgets/CarImage.h"
#include "game/garage/widgets/CarNameAndTag.h"
#include "game/garage/widgets/CarStats.h"
#include "game/ui/loading/MVSceneloader.h"

REGISTER_COMPONENT(BaseCarButton);

void BaseCarButton::SetToCar(const Ptr<Car>& car) {
    carID = car->carData->gsID();
    carStats->SetToCar(car, MVSceneloader::instance->CurrentScene() == SCENES::MVRaces);
    carImage->SetToCar(car);
    carNameAndTag->SetToCar(car);
    carNameAndTag->SetCarNicknameSize(OffersLevelUp(*car) ? 450 : 370);
    if (fav_bttn) fav_bttn->SetActive(car->IsFav());
}

void BaseCarButton::SetGrayscale(bool set) {
    carImage->SetGrayscale(set);
    carNameAndTag->SetGrayscale(set);
    carStats->SetGrayscale(set);
}

void BaseCarButton::UpdateCarImage() {
    if (Ptr<Car> car = Car::GetCarFromID(carID)) carImage->SetToCar(car);
}

bool BaseCarButton::OffersLevelUp(const Car& car) {
    Car::UpgradeIssue issue = car.CanUpgradeUp();
    return issue == Car::UpgradeIssue::NONE || issue == Car::UpgradeIssue::TOOLS;
}
