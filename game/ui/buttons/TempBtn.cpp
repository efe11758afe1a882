#include "game/ui/buttons/TempBtn.h"
#include "engine/core/Log.h"
#include "engine/scene/Object.h"

REGISTER_COMPONENT(TempBtn, Button);

void TempBtn::OnDrag(const PointerEvent&) { Log::Plain("Dragging " + object->name); }
