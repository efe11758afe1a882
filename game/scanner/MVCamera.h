#pragma once
#include "engine/scene/Component.h"

// The scanner's screen.
class MVCamera : public Component {
public:
    static inline Ref<MVCamera> instance;

    void UpdatePowerSlots() {}
    // The reveal of a new car has closed.
    void AfterScannedCar() {}
};
