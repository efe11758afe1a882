#include "game/ui/pages/SwipableTopElement.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"

REGISTER_COMPONENT(SwipableTopElement);

void SwipableTopElement::SetTextColor(const Color& color, bool instant) {
    Tweens::Cancel(*this);
    if (instant || texts.empty()) return SetColor(color);
    Color start = texts.front()->GetColor();
    Tweens::Value(this, 0, 1, 0.1f, [=, this](float share) { SetColor(Lerp(start, color, share)); });
}

void SwipableTopElement::SetColor(const Color& color) {
    for (auto& text : texts) text->SetColor(color);
}
