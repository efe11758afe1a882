#pragma once
#include "engine/scene/Component.h"

// What the picture may cost on this device.
class MVGraphicsHandler : public Component {
public:
    enum class ShadowMode { NEAR, FAR }; // menus, the race

    static constexpr int LowEndMemoryThreshold = 4100; // MB
    static constexpr float ShadowDistanceNear = 100, ShadowDistanceFar = 350;

    static inline ShadowMode currentShadowMode = ShadowMode::FAR;

    static bool IsLowEndDevice();
    static void SetShadowDistance(ShadowMode newMode);
    // Without shadows 30 pictures a second are enough.
    static void SetShadows(bool enabled);
    // Once; later calls do nothing.
    void SetGraphicsBasedOnTier();

private:
    bool setGraphics = false;
};
