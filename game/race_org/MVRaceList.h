#pragma once
#include "engine/core/Ptr.h"
#include "engine/scene/Component.h"
#include "game/data/Enums.h"

struct LocalTimes;

// The screen with the player's races.
class MVRaceList : public Component {
public:
    struct DivisionChange {
        int currentRank = 0, newRank = 0;
        float startPoints = 0, add = 0;
    };

    static inline Ref<MVRaceList> instance;
    static inline std::string showRaceIDOnEnable; // opened when the screen next opens
    static inline int showRaceScreenOnEnable = 0; // and at which of its pages
    // Of the track of the race that was opened last.
    static inline GameVehicleTag currentRaceTag = GameVehicleTag::Unknown;

    // The player's own times, kept on the device; none until there are some.
    static inline Ptr<LocalTimes> localTimes;
    static void AddLocalTime(const std::string& raceID, const std::string& carID, float raceTime);
    static void SaveLocalTimes();
    static void LoadLocaltimes();
    // Drops those of races that are no longer listed, and of scripted ones.
    static void MatchLocalTimes();

    void CheckForUpdates() {}
    void AddToDivisionAdd(const DivisionChange&) {}
};
