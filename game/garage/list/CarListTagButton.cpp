#include "game/garage/list/CarListTagButton.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/data/cars/CarTag.h"

REGISTER_COMPONENT(CarListTagButton);

void CarListTagButton::SetToTag(const CarTag& tag) {
    object->name = NameOf(tag.tag);
    tagImage->SetSprite(tag.tagSpriteSmall);
    tagColor = tag.tintColors ? tag.tagColor : Color(); // the others are drawn in their colour
}

void CarListTagButton::SetColor(const Color& color, bool active) {
    backgroundImage->SetColor(color);
    tagImage->SetColor(active ? Color() : tagColor);
}

void CarListTagButton::SetHasNew(int count) {
    Object& badge = *notificationObj;
    badge.Child(0).Get<Text>()->SetText(std::to_string(count));
    Tweens::Cancel(badge);
    if (!badge.IsActive()) {
        if (count == 0) return;
        badge.transform.SetLocalScale(Vec3(0));
        badge.SetActive(true);
    }
    Tweens::Scale(badge, count > 0 ? 1 : 0, 0.1f).OnComplete([&badge, count] { badge.SetActive(count > 0); });
}
