/*
 * Hands drags on to a CarViewer, which does the turning and spins the car again afterwards.
 */
#pragma once
#include "engine/scene/Component.h"
#include "engine/ui/input/Pointer.h"

class CarViewer;

// Turns the viewer's car under the finger.
class CarViewerRotate : public Component, public DragTarget {
public:
    bool OnDragStart(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnDragEnd(const PointerEvent& event) override;

private:
    Ref<CarViewer> carViewer;
    bool isDragging = false;
    // The car's yaw when the drag began; it stays put until the next drag.
    float rotationStart = 0;

    SCENE_FIELDS(carViewer)
};
