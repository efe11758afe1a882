#include "game/ui/pages/ScrollRectSwipe.h"
#include "engine/scene/Object.h"
#include "game/ui/pages/SwipeController.h"

REGISTER_COMPONENT(ScrollRectSwipe, ScrollView);

bool ScrollRectSwipe::OnDragStart(const PointerEvent& event) {
    auto* swipe = object->GetInParents<SwipeController>();
    if (swipe && IsAlong(event)) swipe->BreakeSwipe();
    return ScrollView::OnDragStart(event);
}
