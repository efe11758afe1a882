/*
 * Turns the way of a pointer across the screen into an angle for the CarViewer, added to the yaw
 * from the start of the drag.
 */
#include "game/shell/viewer/CarViewerRotate.h"
#include "engine/render/screen/Screen.h"
#include "game/shell/viewer/CarViewer.h"

REGISTER_COMPONENT(CarViewerRotate);

bool CarViewerRotate::OnDragStart(const PointerEvent&) {
    rotationStart = carViewer->StartDragging();
    return isDragging = true;
}

void CarViewerRotate::OnDrag(const PointerEvent& event) {
    constexpr float DegreesAcross = 120;
    // Counted from the press, so that errors don't add up. On a screen 1000 wide, a drag from 600
    // to 350 is a share of 0.25 and turns the car by 30 degrees.
    float share = (event.pressPosition.x - event.position.x) / float(Screen::Width());
    if (isDragging) carViewer->WhileDragging(rotationStart + share * DegreesAcross);
}

void CarViewerRotate::OnDragEnd(const PointerEvent&) {
    isDragging = false;
    carViewer->EndDragging();
}
