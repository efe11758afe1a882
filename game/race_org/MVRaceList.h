#pragma once
#include "engine/scene/Component.h"

// The screen with the player's races.
class MVRaceList : public Component {
public:
    struct DivisionChange {
        int currentRank = 0, newRank = 0;
        float startPoints = 0, add = 0;
    };

    static inline Ref<MVRaceList> instance;
    static inline std::string showRaceIDOnEnable; // opened when the screen next opens
    static inline int showRaceScreenOnEnable = 0;  // and at which of its pages

    // Drops the best times of races that are no longer listed.
    static void MatchLocalTimes() {}
    void CheckForUpdates() {}
    void AddToDivisionAdd(const DivisionChange&) {}
};
