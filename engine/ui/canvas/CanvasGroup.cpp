#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"

REGISTER_COMPONENT(CanvasGroup);

void CanvasGroup::OnFieldAnimated() { object->GetRect().MarkForDrawing(); }

void CanvasGroup::SetAlpha(float newAlpha) {
    if (newAlpha == alpha) return;
    alpha = newAlpha;
    object->GetRect().MarkForDrawing();
}

Tween& CanvasGroup::FadeTo(float newAlpha, float seconds) {
    return Tweens::Property(
        *this, [this] { return Vec4(alpha); }, Vec4(newAlpha), seconds,
        [this](const Vec4& value) { SetAlpha(value.x); });
}
