#pragma once
#include "engine/scene/Component.h"

// What the picture may cost on this device.
class MVGraphicsHandler : public Component {
public:
    enum class ShadowMode { NEAR, FAR }; // menus, the race

    static inline ShadowMode currentShadowMode = ShadowMode::FAR;

    // Of little memory: costly effects are left out.
    static bool IsLowEndDevice();
    static void SetShadowDistance(ShadowMode newMode);
    // Without shadows, half the pictures a second are enough.
    static void SetShadows(bool enabled);
    // Neither smooth edges nor shadows.
    static void SetLowGraphics();
    // Once; later calls do nothing.
    void SetGraphicsBasedOnTier();

private:
    bool setGraphics = false;
};
