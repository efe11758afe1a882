#include "game/visuals/cars/SpeceficCarInstance.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/scene/Object.h"
#include "game/data/MVCarHandler.h"
#include "game/shell/MVManagers.h"
#include "game/visuals/CarColor.h"
#include "game/visuals/ColorHandler.h"
#include "game/visuals/cars/Car3DModel.h"
#include "game/visuals/cars/CarAssets.h"
#include "game/visuals/items/BaseInventoryItem.h"

REGISTER_COMPONENT(SpeceficCarInstance);

void SpeceficCarInstance::OnStarted() {
    if (_autoSpawnCar) SpawnCar({});
}

const CarVisuals* SpeceficCarInstance::GetCarVisuals() const {
    auto& visuals =
        _carVisualsList.empty() ? MVManagers::instance->mvCarhandler->carVisuals : _carVisualsList;
    return visuals.empty() ? nullptr : Random::Of(visuals).Get();
}

void SpeceficCarInstance::SpawnCar(OnModelSpawn onComplete) {
    const CarVisuals* visuals = GetCarVisuals();
    if (!visuals) return Log::Failure("Car visuals was null. Cannot instantiate car visuals.");
    auto onGetCar = [self = Ref<SpeceficCarInstance>(this), onComplete = std::move(onComplete)](auto& car) {
        if (!self) return;
        self->OnArrived(car);
        if (onComplete) onComplete(car);
    };
    MVManagers::instance->mvCarhandler->SpawnCarModel(visuals->carModelkAdressablePath, *object, onGetCar);
}

void SpeceficCarInstance::OnArrived(Car3DModel& car) {
    Object& placeholder = object->Child(0);
    Transform& place = car.GetTransform();
    place.SetLocalRotation(placeholder.transform.LocalRotation());
    place.SetPosition(placeholder.transform.Position());
    place.SetLocalScale(placeholder.transform.LocalScale());
    _car3DModel = &car;
    car.SetPlate("");
    if (_carColorList.empty())
        car.SetCarColor(*Random::Of(MVManagers::instance->colorHandler->carColors));
    else
        car.AddAccessory(Random::Of(_carColorList)->key);
    for (auto& item : _accessories) car.AddAccessory(item->key, false);
    car.SetRotateWheelsBasedOnDistance(true);
    placeholder.SetActive(false);
}
