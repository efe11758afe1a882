#pragma once
#include "engine/scene/Component.h"

// The missions panel.
class MVShowMissions : public Component {
public:
    static inline Ref<MVShowMissions> instance;

    void UpdateMissionsCanvas() {}
};
