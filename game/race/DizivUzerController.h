#pragma once
#include "engine/scene/Component.h"

class DizivUzerTrack;

// Runs a race.
class DizivUzerController : public Component {
public:
    static inline Ref<DizivUzerController> instance;

    Ref<DizivUzerTrack> currentLevelObj; // the track, once it is there
    bool hasTrackFailed = false;         // it cannot be loaded
};
