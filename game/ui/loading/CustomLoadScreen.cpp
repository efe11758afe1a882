#include "game/ui/loading/CustomLoadScreen.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/canvas/CanvasGroup.h"

REGISTER_COMPONENT(CustomLoadScreen);

void CustomLoadScreen::OnStartLoad() {
    object->SetActive(true);
    FadeLoadingScreenTo(1);
}

void CustomLoadScreen::FadeLoadingScreenTo(float alpha) {
    Tweens::Cancel(*this);
    Tweens::Value(this, canvasGroup ? canvasGroup->Alpha() : 1, alpha, 0.1f,
                  [this](float value) {
                      if (canvasGroup) canvasGroup->SetAlpha(value);
                  })
        .Unscaled()
        .OnComplete([this, alpha] {
            if (alpha == 0) object->SetActive(false);
        });
}
