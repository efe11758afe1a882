#pragma once
#include "engine/scene/Component.h"

class Car3DModel;

// Makes a monster truck of a car in the scenery.
class TurnToMonsterTruck : public Component {
public:
    void TurnCarToMonsterTruck(Car3DModel* car);

private:
    SCENE_OPERATIONS(TurnCarToMonsterTruck)
};
