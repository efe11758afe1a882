#include "engine/ui/canvas/CanvasScaler.h"

REGISTER_COMPONENT(CanvasScaler);

float CanvasScaler::ScaleFor(Vec2 pixels) const {
    bool isByHeight = match == Match::ByShape ? pixels.y / pixels.x < 1.7f : match == Match::Height;
    return isByHeight ? pixels.y / reference.y : pixels.x / reference.x;
}
