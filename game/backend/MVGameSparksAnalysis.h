#pragma once
#include <string>

// Counts what players do.
class MVGameSparksAnalysis {
public:
    static void FirebaseSetCurrentScreen(const std::string& screen);
};
