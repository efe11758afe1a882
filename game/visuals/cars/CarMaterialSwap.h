#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/assets/Asset.h"

class Car3DModel;
class CarMaterials;
class Material;

// Turns a car model into one of the scenery: it gets materials that all those share, and no lights.
class CarMaterialSwap : public Component {
public:
    AssetPtr<Material> overrideCarColor; // none: one of the set's

    void OnCarModelSpawned(Car3DModel* model);
    void SetOverrideCarColor(const AssetPtr<Material>& material) { overrideCarColor = material; }

    const CarMaterials* Materials() const;

    void OnStarted() override;

private:
    void SwapBody(Car3DModel& model) const;
    void SwapWheels(Car3DModel& model) const;
    void SwapLights(Car3DModel& model) const;

    AssetPtr<CarMaterials> materials;
    bool lightsOn = false, runOnStart = false, swapOnlyCarColor = false;

    SCENE_FIELDS(materials, overrideCarColor, lightsOn, runOnStart, swapOnlyCarColor)
    SCENE_OPERATIONS(OnCarModelSpawned)
};
