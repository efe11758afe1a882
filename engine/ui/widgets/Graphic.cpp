#include "engine/ui/widgets/Graphic.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"

REGISTER_COMPONENT(Graphic);

void Graphic::MarkForDrawing() { object->GetRect().MarkForDrawing(); }

void Graphic::OnFieldAnimated() { MarkForDrawing(); }

void Graphic::SetColor(const Color& newColor) {
    if (newColor == color) return;
    color = newColor;
    MarkForDrawing();
}

Tween& Graphic::ColorTo(const Color& to, float seconds) {
    return Tweens::Property(
        *this, [this] { return Vec4(color); }, to, seconds,
        [this](const Vec4& value) { SetColor(Color(value)); });
}

Tween& Graphic::FadeTo(float alpha, float seconds) {
    return Tweens::Property(
        *this, [this] { return Vec4(color.a); }, Vec4(alpha), seconds,
        [this](const Vec4& value) { SetAlpha(value.x); });
}

void Graphic::SetMaterial(AssetPtr<Material> newMaterial) {
    if (newMaterial == material) return;
    material = std::move(newMaterial);
    MarkForDrawing();
}
