#include "game/ui/resources/OpeningToolbox.h"
#include "engine/render/Renderer.h"
#include "engine/scene/motion/Tween.h"
#include "game/shell/MVManagers.h"
#include "game/visuals/ColorHandler.h"

REGISTER_COMPONENT(OpeningToolbox);

void OpeningToolbox::Open(int toolboxId) {
    const Color& color = MVManagers::instance->colorHandler->GetRarityColor(toolboxId);
    for (auto& part : painted) part->overrides.SetColor("_Color", color);
    Tweens::Turn(*lid, Right, -105, 0.5f).Delay(0.25f).With(Ease::Spring).Unscaled();
}
