#pragma once
#include "engine/scene/Component.h"

// A small clock beside a countdown. All of them move in step.
class TimeUpdateUIGraphics : public Component {
public:
    static inline float lastFill = 0;
    static inline bool isClockWise = true;

    static void UpdateAllTimeUpdates(float newFill, bool clockWise) {
        lastFill = newFill;
        isClockWise = clockWise;
    }
};
