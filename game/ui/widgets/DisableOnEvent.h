#pragma once
#include "engine/scene/Component.h"
#include "game/core/Broadcasts.h"

// Switches its object's camera or canvas off while something covers the whole screen.
class DisableOnEvent : public Component, public IShowScannedCar, public IShowToolbox {
public:
    enum class DisableEvents { NONE, SHOWSCANNEDCAR, SHOWTOOLBOX };

    void OnShowScannedCar(bool enable) override { On(DisableEvents::SHOWSCANNEDCAR, enable); }
    void OnShowToolbox(bool enable) override { On(DisableEvents::SHOWTOOLBOX, enable); }

private:
    void On(DisableEvents event, bool enable);

    std::vector<DisableEvents> disableEvents;

    SCENE_FIELDS(disableEvents)
};
ENUM_NAMES(DisableOnEvent::DisableEvents, NONE, SHOWSCANNEDCAR, SHOWTOOLBOX)
