#include "game/ui/widgets/FilledCircle.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/widgets/Image.h"

REGISTER_COMPONENT(FilledCircle);

void FilledCircle::SetFill(float amount) { _fillImage->SetAmount(amount); }
void FilledCircle::SetPreFill(float amount) { _preFillImage->SetAmount(amount); }
void FilledCircle::SetFillColor(const Color& color) { _fillImage->SetColor(color); }

void FilledCircle::SetFillOverTime(float from, float to, std::function<void()> onDone, float waitTime,
                                   float time) {
    Tweens::Value(this, from, to, time, [this](float amount) { SetFill(amount); })
        .Delay(waitTime)
        .With(Ease::QuadInOut)
        .Unscaled()
        .OnComplete(std::move(onDone));
}
