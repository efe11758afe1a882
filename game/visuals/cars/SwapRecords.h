#pragma once
#include "engine/render/Material.h"
#include "engine/scene/Component.h"
#include "game/data/cars/CarAssets.h"

// Which materials stand in for which in another weather.
class MaterialSwap : public Asset {
public:
    enum class WeatherMode { NIGHT, RAIN, SNOW };
    struct MaterialConverter {
        std::string name;
        AssetPtr<Material> regularMaterial, nightMaterial;
        bool multipleMatches = false;

        FIELDS(name, regularMaterial, nightMaterial, multipleMatches)
    };

    WeatherMode weatherMode = WeatherMode::NIGHT;
    std::vector<MaterialConverter> materials;

private:
    SCENE_FIELDS(weatherMode, materials)
};
ENUM_NAMES(MaterialSwap::WeatherMode, NIGHT, RAIN, SNOW)

// The swaps that a scene's makers have chosen for its weather.
class ConvertMaterials : public Component {
public:
    std::vector<AssetPtr<MaterialSwap>> materialSwapObjects;
    MaterialSwap::WeatherMode weatherMode = MaterialSwap::WeatherMode::NIGHT;

private:
    SCENE_FIELDS(materialSwapObjects, weatherMode)
};

// A mark for makers of scenes; it does nothing.
class AddLagHelper : public Component {};

// Which car of a scenery stands in for its random ones.
class SwapOutRandomCarSpecificCar : public Component {
public:
    Ref<Object> specificCar;
    std::vector<Ref<Object>> randomCars;
    AssetPtr<CarVisuals> useThisCar;

private:
    SCENE_FIELDS(specificCar, randomCars, useThisCar)
};
