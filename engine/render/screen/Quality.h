#pragma once

// What the player's device and settings allow.
struct Quality {
    static inline bool hasShadows = true;
    static inline float shadowDistance = 350;
    static inline int samples = 2; // of each pixel on the screen; drawing in software takes one
    static inline int frameRate = 60;
};
