#pragma once
#include "engine/scene/Component.h"

// Turns a thing under the finger.
class DragToRotateObject : public Component {
public:
    float ScreenOffset = 0; // of the picture that shows it, as a share of the screen's height
};
