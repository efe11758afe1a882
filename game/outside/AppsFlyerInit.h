#pragma once
#include "engine/scene/Component.h"

// Starts the service that tells which advertisement brought a player; never in development builds.
class AppsFlyerInit : public Component {
public:
    static inline bool IsAppsFlyerInitialized = false;

    // Does nothing where the service doesn't run.
    static void SetAppsFlyerSessionTimeout(int minutes);

    void OnCreated() override;
};
