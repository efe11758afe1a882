#pragma once
#include <string>

// The current scene. Persistent objects outlive it.
class Scenes {
public:
    static const std::string& Current();

    // Replaces the scene between two frames, once it is read. A later call replaces one under way.
    static void Load(const std::string& name);
    static bool IsLoading();
    // 0 to 1.
    static float Progress();
    // Why the last load failed; empty when it did not.
    static const std::string& Failure();

    // For the frame loop: the place between two frames.
    static void Swap();
    // All scenes end, persistent objects too.
    static void DestroyAll();
};
