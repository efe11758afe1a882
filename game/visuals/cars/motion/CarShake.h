#pragma once
#include "engine/scene/Component.h"

// Lets a car that is on show tremble, until the shaking is used up.
class CarShake : public Component {
public:
    float shake = 0; // what is left of it

    void OnUpdate() override;

private:
    float shakeAmount = 0.07f; // degrees
    float decreaseFactor = 1;  // used up in a second

    SCENE_FIELDS(shake, shakeAmount, decreaseFactor)
};

// For a second shake on the same object.
class CarShake2 : public CarShake {
    SCENE_FIELDS()
};
