#pragma once
#include "game/visuals/items/BaseCarAccessory.h"

// One of its parts grows and shrinks, evenly.
class CarAccessory_PulseChildScale : public BaseCarAccessory {
public:
    void OnUpdate() override;

private:
    Ref<Object> pulseChild;
    float pulseAmount = 0.1f, pulseSpeed = 1;
    Vec3 pulseBaseSize{1, 1, 1};

    SCENE_FIELDS(pulseChild, pulseAmount, pulseSpeed, pulseBaseSize)
};
