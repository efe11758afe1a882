#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"

// The missions panel. The game doesn't have it yet, and says so.
class MVShowMissions : public Component {
public:
    static inline Ref<MVShowMissions> instance;

    Event<bool> onSetMissionScreen; // it has opened or closed

    bool IsShowingMissions() const;
    void SetMissionsScreen(bool open);
    void SetMissionButtonHighlight() {}
    void UpdateMissionsCanvas() {}
};
