#pragma once
#include "game/visuals/stages/Layout3DElement.h"

class BaseInventoryItem;
class Car3DModel;
class CarColor;
class CarVisuals;
class Renderer;
class SpecialRaceBase;

// A stage with a line-up of cars on a coloured floor.
class RaceGroupLayout3DElement : public Layout3DElement {
public:
    struct RaceGroupCarClass {
        AssetPtr<CarVisuals> carVisuals;
        AssetPtr<CarColor> carColor;
        bool addDust = true;
        float wheelRotationSpeed = 15; // 0: they stand
        float wheelRotationOffset = 0; // degrees that the front wheels are turned
        float carBodyTilt = 0;
        float bumpingAmount = 1;
        std::vector<AssetPtr<BaseInventoryItem>> accessories;

        FIELDS(carVisuals, carColor, addDust, wheelRotationSpeed, wheelRotationOffset, carBodyTilt,
               bumpingAmount, accessories)
    };

    void SetBackgroundColor(const Color& ground, const Color& dark);
    void DisableGround();
    void InstantiateCars();

private:
    void Dress(Car3DModel& car, const RaceGroupCarClass& look) const;

    Ref<Renderer> _ground, _background;
    std::vector<RaceGroupCarClass> cars; // each at the position of its number
    Ref<SpecialRaceBase> specialRace;    // that they are fitted out for, if any

    SCENE_FIELDS(_ground, _background, cars, specialRace)
};
