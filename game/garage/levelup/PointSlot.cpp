#include "game/garage/levelup/PointSlot.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/widgets/Image.h"
#include "game/ui/buttons/MVButton.h"

REGISTER_COMPONENT(PointSlot);

void PointSlot::Fill(const AssetPtr<Sprite>& sign, const Color& color) {
    icon->object->SetActive(true);
    icon->SetSprite(sign);
    button->SetColor(color);
    Tweens::Cancel(*frame);
    Tweens::Scale(*frame, 1, 0.2f).With(Ease::Spring);
}

void PointSlot::Empty(bool instant) {
    icon->object->SetActive(false);
    button->SetColor(statNotSetColor);
    Tweens::Cancel(*frame);
    if (instant)
        frame->transform.SetLocalScale(0.8f);
    else
        Tweens::Scale(*frame, 0.8f, 0.2f).With(Ease::QuadOut);
}

void PointSlot::FlyTo(const Object& target, float seconds) {
    object->Parent()->MakeLast(); // over the other slots
    Vec3 from = GetTransform().Position(), to = target.transform.Position();
    float swing = (to.x >= from.x ? 150 : -150) * GetTransform().Scale().x;
    Tweens::MoveAlong(*object, {from, from, Lerp(from, to, 0.4f) + Right * swing, to, to}, seconds)
        .With(Ease::QuadIn);
    Tweens::Scale(*object, 1.5f, 0.3f).With(Ease::QuadIn).OnComplete([this] {
        Tweens::Scale(*object, 0, 0.4f).Delay(0.1f).With(Ease::QuadIn);
    });
}

void PointSlot::PutBack() {
    Tweens::Cancel(*object);
    object->GetRect().SetAnchoredPosition({0, 0});
    GetTransform().SetLocalScale(1);
}
