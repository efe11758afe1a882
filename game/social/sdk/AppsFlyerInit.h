#pragma once

// Starts the service that tells which advertisement brought a player.
class AppsFlyerInit {
public:
    static inline bool IsAppsFlyerInitialized = false;

    // Does nothing where the service doesn't run.
    static void SetAppsFlyerSessionTimeout(int minutes);
};
