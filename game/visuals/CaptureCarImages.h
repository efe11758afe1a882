#pragma once
#include "engine/files/Files.h"

// Pictures of cars for lists.
class CaptureCarImages {
public:
    // They are taken anew when they are next shown.
    static void ResetAllSavedImages() { Files::DeleteFolder("cars"); }
};
