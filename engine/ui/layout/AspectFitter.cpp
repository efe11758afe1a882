#include "engine/ui/layout/AspectFitter.h"
#include "engine/scene/Object.h"

REGISTER_COMPONENT(AspectFitter);

void AspectFitter::SetRatio(float widthByHeight) {
    if (widthByHeight == ratio || !(widthByHeight > 0)) return;
    ratio = widthByHeight;
    object->GetRect().MarkForLayout();
}

void AspectFitter::Fit(int axis) {
    if (axis == 0) return; // the size of both axes is known in the second pass
    RectTransform& rect = object->GetRect();
    if (mode == Mode::HeightFollowsWidth) return rect.SetHeight(rect.Size().x / ratio);
    if (mode == Mode::WidthFollowsHeight) return rect.SetWidth(rect.Size().y * ratio);
    if (!object->Parent() || !object->Parent()->rect) return;
    Vec2 room = object->Parent()->rect->Size();
    bool isWidthDecisive = (room.x < room.y * ratio) == (mode == Mode::FitInParent);
    rect.SetSize(isWidthDecisive ? Vec2(room.x, room.x / ratio) : Vec2(room.y * ratio, room.y));
}
