/*
 * Steps through the car models and the accessories, with a remembered index for each. ChangeCar
 * spawns a model under its own parent, while ChangeAccessory works on the car that the race
 * controller holds, so it needs a race.
 */
#include "game/shell/debug/DizivuzerTester.h"
#include "engine/scene/Object.h"
#include "engine/ui/text/Text.h"
#include "game/core/MVManagers.h"
#include "game/data/cars/CarAssets.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/player/MVPlayerInventory.h"
#include "game/race/DizivUzerCamera.h"
#include "game/race/DizivUzerController.h"
#include "game/race/car/CarController.h"
#include "game/visuals/cars/Car3DModel.h"
#include "game/visuals/cars/CarSpawner.h"

REGISTER_COMPONENT(DizivuzerTester);

// Moves the index and wraps it at the ends: with 5 entries, a step of -1 from 0 gives 4, and a
// step of 1 from 4 gives 0. A larger step past the end also lands on 0, without carrying the rest
// over. The list must not be empty.
template <class List> static auto& StepThrough(const List& list, int& index, int dir) {
    index += dir;
    if (index < 0) index = int(list.size()) - 1;
    if (index >= int(list.size())) index = 0;
    return *list.at(size_t(index));
}

void DizivuzerTester::ChangeCar(int dir) {
    const MVCarHandler& cars = *MVManagers::instance->mvCarhandler;
    modelParent->DestroyChildren();
    CarSpawner::SpawnCarModelRaw(StepThrough(cars.carVisuals, currentCar, dir).carModelkAdressablePath,
                                 *modelParent, [](Car3DModel&) {});
}

void DizivuzerTester::ChangeAccessory(int dir) {
    const Ref<Car3DModel>& car = DizivUzerController::instance->carController->carModel;
    // Returns before the index moves, so no accessory is skipped while the model is missing.
    if (!car) return;
    auto& items = MVManagers::instance->mvPlayerinventory->accessoryTemplates;
    const std::string& key = StepThrough(items, currentAccessory, dir).key;
    car->AddAccessory(key, true, true);
    currentCarAccessory->SetText(key);
}

void DizivuzerTester::ToogleZoom() { DizivUzerController::instance->dizivUzerCamera->ToggleZoomOnCar(); }
