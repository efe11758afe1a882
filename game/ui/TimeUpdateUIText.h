#pragma once
#include "engine/core/DateTime.h"
#include "engine/scene/Component.h"

// A countdown. All of them follow one tick a second.
class TimeUpdateUIText : public Component {
public:
    static inline DateTime currentTime;

    static void UpdateAllTimeUpdates(DateTime now) { currentTime = now; }
};
