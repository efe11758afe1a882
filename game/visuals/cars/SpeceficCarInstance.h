#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/SceneEvent.h"
#include "engine/scene/assets/Assets.h"
#include <functional>

class BaseInventoryItem;
class Car3DModel;
class CarVisuals;
class MVCarHandler;

// A car of the scenery: one of several models, in a colour that chance picks. It takes the place of its
// object's first child.
class SpeceficCarInstance : public Component {
public:
    using OnModelSpawn = std::function<void(Car3DModel&)>;

    SceneEvent OnSpawned; // with the model

    void SpawnCar(OnModelSpawn onComplete);
    // Spawns what the car tows, in the car's paint.
    void SetCarcolorMaterialForChildVehicle();
    const Ref<Car3DModel>& Model() const { return _car3DModel; }

    void OnStarted() override;

protected:
    virtual const CarVisuals* GetCarVisuals() const;

private:
    const MVCarHandler* CarHandler() const;
    void Place(Car3DModel& car);
    void Dress(Car3DModel& car) const;

    bool _autoSpawnCar = true;
    std::vector<AssetPtr<CarVisuals>> _carVisualsList; // empty: any car
    std::vector<AssetPtr<BaseInventoryItem>> _accessories, _carColorList;
    Ref<SpeceficCarInstance> childVehicle; // with a CarMaterialSwap, and not spawning by itself
    bool _shouldBounce = false;
    Ref<MVCarHandler> carHandler; // none: the hub's
    Ref<Car3DModel> _car3DModel;

    SCENE_FIELDS(_autoSpawnCar, _carVisualsList, _accessories, _carColorList, childVehicle, _shouldBounce,
                 OnSpawned, carHandler)
};
