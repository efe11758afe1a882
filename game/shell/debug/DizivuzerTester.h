#pragma once
#include "engine/scene/Component.h"

class Text;

// Tries the items on the car of a race.
class DizivuzerTester : public Component {
public:
    int currentCar = 0, currentAccessory = 0;

    // Only has the model made: the race keeps its car.
    void ChangeCar(int dir);
    void ChangeAccessory(int dir);
    void ToogleZoom();

private:
    Ref<Object> modelParent; // switched off
    Ref<Text> currentCarAccessory;

    SCENE_FIELDS(modelParent, currentCarAccessory)
    SCENE_OPERATIONS(ChangeCar, ChangeAccessory, ToogleZoom)
};
