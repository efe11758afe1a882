#include "game/ui/pages/ScrollRectSwipe.h"
#include "engine/scene/Object.h"
#include "game/ui/pages/SwipeController.h"

REGISTER_COMPONENT(ScrollRectSwipe, ScrollView);

bool ScrollRectSwipe::OnDragStart(const PointerEvent& event) {
    if (!ScrollView::OnDragStart(event)) return false;
    if (auto* swipe = object->GetInParents<SwipeController>()) swipe->BreakeSwipe();
    return true;
}
