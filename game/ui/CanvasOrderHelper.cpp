#include "game/ui/CanvasOrderHelper.h"
#include "engine/scene/Object.h"
#include "engine/ui/canvas/Canvas.h"

REGISTER_COMPONENT(CanvasOrderHelper);

void CanvasOrderHelper::Apply() {
    if (!_thisCanvas) _thisCanvas = Get<Canvas>();
    if (_thisCanvas) _thisCanvas->SetOrder(GetSortingOrder(sortingOrder, orderOffset));
}
