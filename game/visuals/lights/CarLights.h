#pragma once
#include "engine/scene/Component.h"
#include "game/data/cars/CarAssets.h"

class ManualLensFlare;

// Marks where on a model a lamp sits.
class CarLights : public Component {
public:
    CarLightType carLightType = CarLightType::NOTSET;
    CarLightShape carLightShape = CarLightShape::NOTSET;
    Ref<Object> lightObj, lightConeObj; // while it shines

    Ref<ManualLensFlare> lensFlare;

    void SetLight(bool set);

private:
    SCENE_FIELDS(carLightType, carLightShape, lightObj, lightConeObj, lensFlare)
};
