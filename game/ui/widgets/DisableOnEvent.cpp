#include "game/ui/widgets/DisableOnEvent.h"
#include "engine/render/Camera.h"
#include "engine/scene/Object.h"
#include "engine/ui/canvas/Canvas.h"
#include <algorithm>

REGISTER_COMPONENT(DisableOnEvent);

void DisableOnEvent::On(DisableEvents event, bool enable) {
    if (std::ranges::find(disableEvents, event) == disableEvents.end()) return;
    if (auto* camera = Get<Camera>()) camera->SetEnabled(enable);
    if (auto* canvas = Get<Canvas>()) canvas->SetEnabled(enable);
}
