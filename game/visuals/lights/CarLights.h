#pragma once
#include "engine/scene/Component.h"

class ManualLensFlare;

// Marks where on a model a lamp sits.
class CarLights : public Component {
public:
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

    CarLightType carLightType = CarLightType::NOTSET;
    CarLightShape carLightShape = CarLightShape::NOTSET;
    Ref<Object> lightObj, lightConeObj; // while it shines

    Ref<ManualLensFlare> lensFlare;

    void SetLight(bool set);

private:
    SCENE_FIELDS(carLightType, carLightShape, lightObj, lightConeObj, lensFlare)
};
ENUM_NAMES(CarLights::CarLightType, NOTSET, HEADLIGHT_PRIMARY, HEADLIGHT_SECONDARY, REARLIGHT_PRIMARY,
           REARLIGHT_SECONDARY, BREAKLIGHT, BLINKER, WHITE_REARLIGHT, BLUE, RED, YELLOW)
ENUM_NAMES(CarLights::CarLightShape, NOTSET, SQUARE, CIRCLE)
