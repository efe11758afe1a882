#include "game/scanner/reveal/ShowACar.h"
#include "engine/scene/Object.h"
#include "engine/scene/assets/Template.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/core/MVManagers.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/garage/profile/ViewCarStats.h"
#include "game/scanner/reveal/ShowScannedCar.h"
#include "game/ui/MVResources.h"

REGISTER_COMPONENT(ShowACar);

void ShowACar::ShowANewCar(const Ptr<Car>& newCar, bool showScrapArea, const AssetPtr<Texture>& background) {
    if (IsShowingCar()) return showCars.push_back(newCar);
    MVResources::instance->SkipCountUp();
    MVCarHandler::AddANewCarToCarList(newCar);
    MVManagers::Backend().playerLoad->FallBehind();
    if (MVSceneloader::instance) MVSceneloader::instance->ShowBackButton(false);
    ShowScannedCar& reveal = GetShowScannedCar();
    reveal.SetBackgroundCanvas(background);
    reveal.ShowCar(newCar, showScrapArea);
    SetIsShowingCar(true);
}

void ShowACar::ShowNextCar() {
    if (IsShowingCar() || showCars.empty()) return;
    ShowANewCar(showCars.front(), true);
    showCars.pop_front();
}

void ShowACar::ShowMultipleCars(const std::vector<Ptr<Car>>& cars) {
    if (!cars.empty()) showCars.assign(cars.begin(), cars.end());
}

ShowScannedCar& ShowACar::GetShowScannedCar() {
    if (!instance)
        instance =
            MVManagers::instance->mvCarhandler->showACarTemplate.LoadNow()->Instantiate().Get<ShowACar>();
    return *instance->showScannedCar;
}
