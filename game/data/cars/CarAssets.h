#pragma once
#include "engine/core/math/Color.h"
#include "engine/scene/assets/Assets.h"

class Material;
class Template;

enum class CarLightType {
    NOTSET,
    HEADLIGHT_PRIMARY,
    HEADLIGHT_SECONDARY,
    REARLIGHT_PRIMARY,
    REARLIGHT_SECONDARY,
    BREAKLIGHT,
    BLINKER,
    WHITE_REARLIGHT,
    BLUE,
    RED,
    YELLOW
};
enum class CarLightShape { NOTSET, SQUARE, CIRCLE };
ENUM_NAMES(CarLightType, NOTSET, HEADLIGHT_PRIMARY, HEADLIGHT_SECONDARY, REARLIGHT_PRIMARY,
           REARLIGHT_SECONDARY, BREAKLIGHT, BLINKER, WHITE_REARLIGHT, BLUE, RED, YELLOW)
ENUM_NAMES(CarLightShape, NOTSET, SQUARE, CIRCLE)

// Where the model of a car type lies.
class CarVisuals : public Asset {
public:
    AssetLink<Template> carModelkAdressablePath;
    std::string modelKey; // in lower case

private:
    SCENE_FIELDS(carModelkAdressablePath, modelKey)
};

class CarSounds : public Asset {
public:
    AssetLink<Template> carEnginePrefab;
    std::string key;

private:
    SCENE_FIELDS(carEnginePrefab, key)
};

// What cars in the scenery, and ghosts, are made of.
class CarMaterials : public Asset {
public:
    enum class MaterialType { Normal, Ghost };

    MaterialType materialType = MaterialType::Normal;
    std::vector<AssetPtr<Material>> carColors;
    AssetPtr<Material> windowMaterial, nightWindowOff, detailsMaterial;
    AssetPtr<Material> accessoriesMaterial, wheelsMaterial; // of wheels
    AssetPtr<Material> PropsMaterial, AccessoriesMaterial;  // of the body

private:
    SCENE_FIELDS(materialType, carColors, windowMaterial, nightWindowOff, detailsMaterial,
                 accessoriesMaterial, wheelsMaterial, PropsMaterial, AccessoriesMaterial)
};
ENUM_NAMES(CarMaterials::MaterialType, Normal, Ghost)

// A race in which the car is something special, or pulls something.
class CarSpecialRace : public Asset {
public:
    struct CameraControl {
        bool moveUpCamera = false;
        float groupComposerSize = 1;

        FIELDS(moveUpCamera, groupComposerSize)
    };

    std::string specialKey;
    Color color_ground1, color_ground2, color_shadow;
    AssetLink<Template> layoutPrefab; // in menus
    CameraControl cameraControl;
    AssetLink<Template> specialRaceBase; // none: only its rules are special

private:
    SCENE_FIELDS(specialKey, color_ground1, color_ground2, color_shadow, layoutPrefab, cameraControl,
                 specialRaceBase)
};
