#pragma once
#include "engine/scene/Component.h"
#include "game/data/colors/CarColor.h"

// Paints the car model on its object, and blanks its plates.
class CarRandomColor : public Component {
public:
    void GetNewRandomColor();

    void OnStarted() override { GetNewRandomColor(); }

private:
    AssetPtr<CarColor> selectedColor; // goes first
    int fixedColor = 0;               // of the palette; up to 0: any

    SCENE_FIELDS(selectedColor, fixedColor)
    SCENE_OPERATIONS(GetNewRandomColor)
};
