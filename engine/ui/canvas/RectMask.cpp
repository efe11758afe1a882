#include "engine/ui/canvas/RectMask.h"
#include "engine/scene/Object.h"

REGISTER_COMPONENT(RectMask);

void RectMask::SetFade(const Vec4& widths) {
    if (std::exchange(fade, widths) != widths) object->GetRect().MarkForDrawing();
}
