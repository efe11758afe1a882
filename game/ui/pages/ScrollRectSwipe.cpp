#include "game/ui/pages/ScrollRectSwipe.h"
#include "engine/scene/Object.h"
#include "game/ui/pages/SwipeController.h"

REGISTER_COMPONENT(ScrollRectSwipe, ScrollView);

bool ScrollRectSwipe::OnDragStart(const PointerEvent& event) {
    if (auto* swipe = object->GetInParents<SwipeController>()) {
        Vec2 way = event.Way();
        if (way.x >= way.y || way.y <= Pointer::Slip()) return false;
        swipe->BreakeSwipe();
    }
    return ScrollView::OnDragStart(event);
}
