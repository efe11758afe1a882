#pragma once
#include "engine/scene/Assets.h"
#include "engine/scene/Component.h"
#include <functional>

class BaseInventoryItem;
class Car3DModel;
class CarVisuals;

// A car of the scenery: one of several models, in a colour that chance picks. It takes the place of its
// object's first child.
class SpeceficCarInstance : public Component {
public:
    using OnModelSpawn = std::function<void(Car3DModel&)>;

    void SpawnCar(OnModelSpawn onComplete);
    const Ref<Car3DModel>& Model() const { return _car3DModel; }

    void OnStarted() override;

private:
    const CarVisuals* GetCarVisuals() const;
    void OnArrived(Car3DModel& car);

    bool _autoSpawnCar = true;
    std::vector<AssetPtr<CarVisuals>> _carVisualsList; // empty: any car
    std::vector<AssetPtr<BaseInventoryItem>> _accessories, _carColorList;
    Ref<Car3DModel> _car3DModel;

    SCENE_FIELDS(_autoSpawnCar, _carVisualsList, _accessories, _carColorList)
};
