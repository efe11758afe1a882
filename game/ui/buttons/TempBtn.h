#pragma once
#include "engine/ui/widgets/Button.h"

// Tells the log while it is dragged: for finding out what lies under a finger.
class TempBtn : public Button, public DragTarget {
public:
    void OnDrag(const PointerEvent&) override;
};
