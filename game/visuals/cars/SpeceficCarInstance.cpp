#include "game/visuals/cars/SpeceficCarInstance.h"
#include "engine/core/Log.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/math/Random.h"
#include "engine/scene/Object.h"
#include "game/core/MVManagers.h"
#include "game/data/cars/BaseInventoryItem.h"
#include "game/data/cars/CarAssets.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/colors/CarColor.h"
#include "game/data/colors/ColorHandler.h"
#include "game/visuals/cars/Car3DModel.h"
#include "game/visuals/cars/CarMaterialNames.h"
#include "game/visuals/cars/CarMaterialSwap.h"
#include "game/visuals/cars/CarSpawner.h"
#include "game/visuals/cars/motion/CarRandomMovementSmooth.h"

REGISTER_COMPONENT(SpeceficCarInstance);

void SpeceficCarInstance::OnStarted() {
    if (!GetCarVisuals()) return Log::Failure("No carReference set.");
    if (_autoSpawnCar) SpawnCar({});
}

const MVCarHandler* SpeceficCarInstance::CarHandler() const {
    return carHandler || !MVManagers::instance ? carHandler.Get() : MVManagers::instance->mvCarhandler.Get();
}

const CarVisuals* SpeceficCarInstance::GetCarVisuals() const {
    const MVCarHandler* handler = CarHandler();
    auto& visuals = _carVisualsList.empty() && handler ? handler->carVisuals : _carVisualsList;
    return visuals.empty() ? nullptr : Random::Of(visuals).Get();
}

void SpeceficCarInstance::SpawnCar(OnModelSpawn onComplete) {
    const CarVisuals* visuals = GetCarVisuals();
    if (!visuals) return Log::Failure("Car visuals was null. Cannot instantiate car visuals.");
    const MVCarHandler* handler = CarHandler();
    if (!handler) return; // a scene that is run alone keeps its placeholders
    auto onGetCar = WhileAlive(this, [this, onComplete = std::move(onComplete)](Car3DModel& car) {
        Place(car);
        Dress(car);
        OnSpawned.Raise(Ref<Component>(&car));
        if (onComplete) onComplete(car);
        SetCarcolorMaterialForChildVehicle();
    });
    CarSpawner::SpawnCarModel(visuals->carModelkAdressablePath, *object, onGetCar);
}

void SpeceficCarInstance::Place(Car3DModel& car) {
    _car3DModel = &car;
    Object& placeholder = object->Child(0);
    Transform& place = car.GetTransform();
    place.SetLocalRotation(placeholder.transform.LocalRotation());
    place.SetPosition(placeholder.transform.Position());
    place.SetLocalScale(placeholder.transform.LocalScale());
    placeholder.SetActive(false);
}

void SpeceficCarInstance::Dress(Car3DModel& car) const {
    car.SetPlate("");
    if (!Get<CarMaterialSwap>()) {
        if (_carColorList.empty())
            car.SetCarColor(*Random::Of(MVManagers::instance->colorHandler->carColors));
        else
            car.AddAccessory(Random::Of(_carColorList)->key);
    }
    for (auto& item : _accessories) car.AddAccessory(item->key, false);
    if (_shouldBounce)
        car.object->Add<CarRandomMovementSmooth>().objectToMove = car.GetCarBodyRenderer().object;
    car.SetRotateWheelsBasedOnDistance(true);
}

void SpeceficCarInstance::SetCarcolorMaterialForChildVehicle() {
    if (!childVehicle || !_car3DModel) return;
    for (auto& material : _car3DModel->GetCarBodyRenderer().SharedMaterials()) {
        if (!CarMaterialNames::HasLower(material, "carcolor")) continue;
        if (auto* swap = childVehicle->Get<CarMaterialSwap>()) swap->SetOverrideCarColor(material);
        return childVehicle->SpawnCar({});
    }
}
