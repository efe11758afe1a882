#include "game/ui/loading/CustomLoadScreen.h"
#include "engine/scene/Object.h"
#include "engine/scene/Tween.h"
#include "engine/ui/canvas/CanvasGroup.h"

REGISTER_COMPONENT(CustomLoadScreen);

void CustomLoadScreen::OnStartLoad() {
    object->SetActive(true);
    FadeLoadingScreenTo(1);
}

void CustomLoadScreen::FadeLoadingScreenTo(float alpha) {
    if (!canvasGroup) return object->SetActive(alpha > 0);
    canvasGroup->FadeTo(alpha, 0.1f).OnComplete([this, alpha] { object->SetActive(alpha > 0); });
}
